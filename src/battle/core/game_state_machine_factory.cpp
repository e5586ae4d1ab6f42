#include "battle/core/coop_state_machine.h"
#include "battle/core/dungeon_state_machine.h"
#include "battle/core/mirror_state_machine.h"

namespace Viza {

std::unique_ptr<GameStateMachine> GameStateMachine::Create(GameMode mode) {
  switch (mode) {
    case GameMode::Coop:
      return std::make_unique<CoopStateMachine>();
    case GameMode::Mirror:
      return std::make_unique<MirrorStateMachine>();
    case GameMode::Dungeon:
      return std::make_unique<DungeonStateMachine>();
    default:
      return std::make_unique<GameStateMachine>();
  }
}

}  // namespace Viza
