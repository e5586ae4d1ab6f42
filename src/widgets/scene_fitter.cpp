#include "widgets/scene_fitter.h"

#include "core/scenes/spotlight.h"
#include "engine/stage.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(SceneFitter);

void SceneFitter::OnFrame() {
  const BaseScene* scene = Spotlight::sceneCommand();
  if (!scene || World::Current().GetStage().SceneName() != sceneName) return;
  Vec2 size = Object().Size();
  const auto fit = [this](float& side, float& other, float whole) {
    if (side == whole) return;
    if (aspectRatio && side != 0) other *= whole / side;
    side = whole;
  };
  if (type == SceneFitterType::Width) fit(size.x, size.y, scene->CanvasWidth());
  if (type == SceneFitterType::Height) fit(size.y, size.x, scene->CanvasHeight());
  if (size != Object().Size()) Object().SetSize(size);
}

}  // namespace Viza
