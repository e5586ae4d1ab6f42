#include "bots/balance/tower_balance_state_machine.h"

#include "battle/core/battle.h"

namespace Viza {

using enum GameState;

void TowerBalanceStateMachine::Do() {
  if (Is(TowerBalance_Waiting)) return SetGameState(TowerBalance_Progress, 0);
  if (!Is(TowerBalance_Progress)) return;
  if (Progress() == 0) {
    gameStateInfo.startServerTimestamp = GameTimestamp();
    battle->Player.MonsterManager.StartWave(tick);
    return SetGameState(TowerBalance_Progress, 1);
  }
  battle->Player.MonsterManager.InWave();
}

}  // namespace Viza
