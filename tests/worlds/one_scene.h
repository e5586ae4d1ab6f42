#pragma once
#include "core/scenes/base_scene.h"
#include "core/scenes/spotlight.h"
#include "start/loader.h"
#include "worlds/one_world.h"

namespace Viza {

struct SmallScene : BaseScene {
  void OnEscapeButtonClicked() override { ++escapes; }
  int escapes = 0;
  COMPONENT(SmallScene, BaseScene)
};

inline constexpr const char* kSmallScene = R"x(
  <Object component="SmallScene">
    <Canvas name="Canvas" ref="canvas"><Object name="Popups" anchor="fill"/></Canvas>
  </Object>)x";

/// A world in which the application has started and a scene is open: popups, sounds and badges work.
class OneScene : public OneWorld {
 protected:
  OneScene() {
    AddTemplate("scenes/Small", kSmallScene);
    Instantiate("loader");
    world.GetStage().LoadScene("Small");
    Frames(2);
  }
  SmallScene& Scene() { return dynamic_cast<SmallScene&>(*Spotlight::sceneCommand()); }
};

}  // namespace Viza
