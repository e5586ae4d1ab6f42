#pragma once
#include "battle/core/game_state_machine.h"

namespace Viza {

/// Runs the battle in which towers are measured. Monsters with very many hit points keep coming to the
/// player's own path.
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
  bool IsVizaActiveState() const override { return Is(GameState::TowerBalance_Progress); }

 protected:
  void Do() override;
  void SetGameState(GameState state, int progress) override {  // there is no other client to inform
    gameStateInfo.gameState = state;
    gameStateInfo.currentStateProgress = progress;
  }

 private:
  void KeepOneMonsterAtPathEnd();

  int progressWhenUnpaused = 0, m_lastRunningAt = 0;
};

}  // namespace Viza
