#include "battle/core/battle_scenes.h"

#include "battle/core/coop_state_machine.h"
#include "battle/core/dungeon_state_machine.h"
#include "battle/core/mirror_state_machine.h"

namespace Viza {

REGISTER_COMPONENT(BattleScene);
REGISTER_COMPONENT(MirrorScene);
REGISTER_COMPONENT(CoopScene);
REGISTER_COMPONENT(DungeonScene);

std::unique_ptr<GameStateMachine> MirrorScene::MakeStateMachine() const {
  return std::make_unique<MirrorStateMachine>();
}
std::unique_ptr<GameStateMachine> CoopScene::MakeStateMachine() const {
  return std::make_unique<CoopStateMachine>();
}
std::unique_ptr<GameStateMachine> DungeonScene::MakeStateMachine() const {
  return std::make_unique<DungeonStateMachine>();
}

}  // namespace Viza
