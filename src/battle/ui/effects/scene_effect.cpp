#include "battle/ui/effects/scene_effect.h"

#include "battle/scene/game_scene.h"
#include "rules/for_debug.h"

namespace Viza {

REGISTER_COMPONENT(SceneEffect);

SceneEffect* SceneEffect::Find() {
  const GameScene* scene = GameScene::Instance();
  return scene ? scene->Object().GetHereOrBelow<SceneEffect>() : nullptr;
}

void SceneEffect::OnPlayerHit() {
  if (!ForDebug::devSingleMode) SetTrigger("PlayerHit");
}

}  // namespace Viza
