#pragma once
#include "battle/core/game_state_machine.h"

namespace Viza {

/// A battle in which monsters that nobody can kill come to the own path, for as long as it is looked at.
class TowerBalanceStateMachine : public GameStateMachine {
 public:
  TowerBalanceStateMachine() { gameStateInfo.gameState = GameState::TowerBalance_Waiting; }
  void SetTowerBalanceGameState(GameState state, int progress);
  bool towerBalancePause() const { return Is(GameState::TowerBalance_Pause); }
  void Pause();
  void Unpause();

  void OnFixedStep() override;
  bool IsTotalActiveState() const override {
    return GameStateMachine::IsTotalActiveState() && !towerBalancePause();
  }
  /// Else dice that lay, charge or spread something would do nothing.
  bool IsVizaActiveState() const override { return Is(GameState::TowerBalance_Progress); }

 protected:
  void Do() override;
  void SetGameState(GameState state, int progress) override {  // nobody else is there to hear it
    gameStateInfo.gameState = state;
    gameStateInfo.currentStateProgress = progress;
  }

 private:
  void HoldForemost();

  int progressWhenUnpaused = 0, m_stoppedAt = 0;
};

}  // namespace Viza
