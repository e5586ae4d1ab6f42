#pragma once
#include <set>
#include <string_view>

#include "battle/core/game_state_machine.h"
#include "tutorial/tutorial_step.h"

namespace Viza {

/// The phases of the tutorial's battle. It lays out which die a summon brings, which one may be dragged and
/// what a merge makes, and goes on when the player has done it. While it waits for him the battle stands
/// still, so he may take his time. What it does not decide itself, the timeline sets.
class TutorialStateMachine : public GameStateMachine {
 public:
  /// Of the current scene; none outside the tutorial.
  static TutorialStateMachine* Instance();

  void SetTutorialGameState(GameState state, int progress);
  bool tutorialPause() const { return Is(GameState::Tutorial_Pause); }
  /// Also while a popup asks the player something: he would miss what happens below it.
  bool StandsStill() const { return tutorialPause() || IsAsking(); }
  static bool IsAsking();
  /// Whether this step has come, even if it is over: who plays quickly is ahead of the texts.
  bool HasReached(TutorialStep step) const { return m_reached.contains(step); }

  // ---- What the timeline calls by name
  bool Call(std::string_view functionName);
  void StartWave();
  void Pause();
  void Unpause();
  void LeaveToHome();

  void OnFixedStep() override;
  bool IsTotalActiveState() const override {
    return GameStateMachine::IsTotalActiveState() && !StandsStill();
  }
  bool IsVizaActiveState() const override { return GameStateMachine::IsVizaActiveState() && !StandsStill(); }
  bool IsTimeActiveState() const override { return GameStateMachine::IsTimeActiveState() && !StandsStill(); }

 protected:
  void Do() override;
  /// Nobody else hears of it.
  void SetGameState(GameState state, int progress) override;

 private:
  TutorialStep Step() const { return StepOf(gameStateInfo.gameState, Progress()); }
  void Enter(TutorialStep step) { SetGameState(StateOf(step), ProgressOf(step)); }
  void Do_Progress();
  void Do_Pause();
  void PlaceOpponentTowers();

  std::set<TutorialStep> m_reached;
  int progressWhenUnpaused = 0;
  int lastCount = 0;  // of the player's dice, when the last step was done
  int m_stoppedAt = 0;
};

}  // namespace Viza
