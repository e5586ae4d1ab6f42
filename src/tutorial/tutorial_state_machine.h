#pragma once
#include <set>
#include <string_view>

#include "battle/core/game_state_machine.h"
#include "tutorial/tutorial_step.h"

namespace Viza {

/// Runs the steps of the tutorial's battle. They determine which dice the player gets from summons and
/// merges, and which die can be dragged. A step that requires an action pauses the battle, and ends when the
/// player has done it. The timeline can also start steps.
class TutorialStateMachine : public GameStateMachine {
 public:
  /// Returns the state machine of the current scene, or null outside the tutorial.
  static TutorialStateMachine* Instance();

  void SetTutorialGameState(GameState state, int progress);
  bool tutorialPause() const { return Is(GameState::Tutorial_Pause); }
  /// Whether the battle is paused. An open popup also pauses it, because the player would miss what happens
  /// behind the popup.
  bool IsHalted() const { return tutorialPause() || IsPopupOpen(); }
  static bool IsPopupOpen();
  /// Whether this step has been reached, even if it is already over: quick players can be ahead of the texts.
  bool HasReached(TutorialStep step) const { return m_reachedSteps.contains(step); }

  // The timeline's actions. `Call` runs the action with this name, and returns false if there is none.
  bool Call(std::string_view functionName);
  void StartWave();
  void Pause();
  void Unpause();
  void LeaveToHome();

  void OnFixedStep() override;
  bool IsTotalActiveState() const override { return GameStateMachine::IsTotalActiveState() && !IsHalted(); }
  bool IsVizaActiveState() const override { return GameStateMachine::IsVizaActiveState() && !IsHalted(); }
  bool IsTimeActiveState() const override { return GameStateMachine::IsTimeActiveState() && !IsHalted(); }

 protected:
  void Do() override;
  /// Changes the state only on this client. The base class also sends it to the room.
  void SetGameState(GameState state, int progress) override;

 private:
  TutorialStep CurrentStep() const { return StepOf(gameStateInfo.gameState, CurrentPhaseStep()); }
  void Enter(TutorialStep step) { SetGameState(StateOf(step), ProgressOf(step)); }
  void Do_Progress();
  void Do_Pause();
  void PlaceOpponentTowers();

  std::set<TutorialStep> m_reachedSteps;
  int progressWhenUnpaused = 0;
  int lastCount = 0;  // number of the player's dice after the last summon or merge step
  int m_lastRunningAt = 0;
};

}  // namespace Viza
