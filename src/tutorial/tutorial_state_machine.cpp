#include "tutorial/tutorial_state_machine.h"

#include "battle/scene/game_scene.h"
#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "engine/format.h"
#include "rules/towers/viza_type.h"

namespace Viza {

using enum GameState;
using enum TutorialStep;
using enum VizaType;

TutorialStateMachine* TutorialStateMachine::Instance() {
  const GameScene* scene = GameScene::Instance();
  return scene && scene->battle ? dynamic_cast<TutorialStateMachine*>(scene->battle->GSM.get()) : nullptr;
}

bool TutorialStateMachine::IsPopupOpen() {
  const GameScene* scene = GameScene::Instance();
  return scene && scene->GetCurrentPopup();
}

// ---- Steps

void TutorialStateMachine::OnFixedStep() {
  if (!IsHalted()) {
    m_lastRunningAt = GameTimestamp();
    return GameStateMachine::OnFixedStep();
  }
  // The clock stops too, so that the dice don't make up for the pause afterwards.
  pausedTimestamp += GameTimestamp() - m_lastRunningAt;
  // Keep animating the dice, because the player can still drag them.
  battle->Player.VizaField.OnFrame(battle->secondsPerTick);
  if (!IsPopupOpen()) Do();
}

void TutorialStateMachine::Do() {
  switch (gameStateInfo.gameState) {
    case Waiting:
      return SetGameState(Tutorial_Waiting, 0);
    case Tutorial_Waiting:
      return Enter(SetUpBoard);
    case Tutorial_Progress:
      return Do_Progress();
    case Tutorial_Pause:
      return Do_Pause();
    default:
      return;
  }
}

void TutorialStateMachine::SetTutorialGameState(GameState state, int progress) {
  Log(Format("Set tutorial game state {0} {1}", NameOf(state), progress));
  SetGameState(state, progress);
}

void TutorialStateMachine::SetGameState(GameState state, int progress) {
  gameStateInfo.gameState = state;
  gameStateInfo.currentStateProgress = progress;
  m_reachedSteps.insert(CurrentStep());
}

// ---- While the battle runs

void TutorialStateMachine::Do_Progress() {
  progressWhenUnpaused = CurrentPhaseStep();
  Player& player = battle->Player;
  const auto hasPoints = [&](int points) { return player.SP() >= points; };
  switch (CurrentStep()) {
    case SetUpBoard:
      gameStateInfo.startServerTimestamp = GameTimestamp();
      player.VizaField.InstallGimmickForTutorial();
      player.VizaField.SetTutorialDraggable(false);
      player.VizaField.SetTutorialSummonTowers(
          {{{1, 1}, Wind}, {{1, 2}, Fire}, {{2, 1}, Frozen}, {{2, 2}, Soul}});
      return Enter(Ready);
    case FirstWave:
    case Defend:
    case ContinueDefending:
      return player.MonsterManager.InWave();
    case EarnForSoulDie:
      player.MonsterManager.InWave();
      if (!hasPoints(80)) return;
      player.VizaField.SetTutorialSummonTowers({{{2, 3}, Soul}});
      return Enter(SummonSoul);
    case EarnForPowerUp:
      player.MonsterManager.InWave();
      return hasPoints(300) ? Enter(AllowPowerUp) : void();
    case DefendBoth:
      for (Player* side : battle->sides) side->MonsterManager.InWave();
      return;
    default:
      return;
  }
}

// ---- While the battle is paused

/// Continues when the player has done what the step requires. A summon adds a die, and a merge removes one.
/// Dice that the player has summoned early count too.
void TutorialStateMachine::Do_Pause() {
  Player& player = battle->Player;
  VizaField& field = player.VizaField;
  const int count = field.GetTotalVizaCount(), change = count - lastCount;
  const auto continueWith = [&](TutorialStep next) {
    lastCount = count;
    Enter(next);
  };
  const auto setNextMerge = [&](VizaType dragged, FieldPosition from, VizaType result) {
    field.SetTutorialDraggableTower(dragged, from);
    field.SetTutorialMergeResult(result);
  };
  switch (CurrentStep()) {
    case SummonFirst:
      return count >= 1 ? continueWith(SummonMore) : void();
    case SummonMore:
      return count == 4 ? continueWith(EarnForSoulDie) : void();
    case SummonSoul:
      if (change != 1) return;
      setNextMerge(Soul, {2, 2}, Wind);
      return continueWith(MergeSouls);
    case MergeSouls:
      if (change != -1) return;
      field.SetTutorialSummonTowers({{{0, 1}, Soul}, {{0, 2}, Soul}});
      return continueWith(SummonTwoSouls);
    case SummonTwoSouls:
      if (change != 2) return;
      setNextMerge(Soul, {0, 1}, Fire);
      return continueWith(MergeTwoSouls);
    case MergeTwoSouls:
      if (change != -1) return;
      field.SetTutorialSummonTowers({{{0, 0}, Fire}, {{0, 3}, Wind}});
      return continueWith(SummonTwoMore);
    case SummonTwoMore:
      return change == 2 ? continueWith(Defend) : void();
    case BeginMerging:
      setNextMerge(Fire, {0, 0}, Fire);
      return continueWith(MergeFires);
    case MergeFires:
      if (change != -1) return;
      setNextMerge(Wind, {1, 1}, Wind);
      return continueWith(MergeWinds);
    case MergeWinds:
      if (change != -1) return;
      setNextMerge(Wind, {0, 3}, Electric);
      return continueWith(MergeLargerWinds);
    case MergeLargerWinds:
      if (change != -1) return;
      setNextMerge(Fire, {0, 2}, Electric);
      return continueWith(MergeLargerFires);
    case MergeLargerFires:
      if (change != -1) return;
      setNextMerge(Electric, {1, 2}, Wind);
      return continueWith(MergeElectrics);
    case MergeElectrics:
      if (change != -1) return;
      setNextMerge(None, {-1, -1}, None);
      return continueWith(MergedAll);
    case AllowPowerUp:
      player.tutorialPowerUpEnabled = false;
      player.tutorialPowerUpTower = Wind;
      return Enter(PowerUp);
    case PowerUp:
      return player.GetVizaPowerUp(Wind) == 2 ? Enter(PowerUpAgain) : void();
    case PowerUpAgain:
      if (player.GetVizaPowerUp(Wind) != 3) return;
      player.tutorialPowerUpTower = None;
      return Enter(PoweredUp);
    case StartBothWaves:
      player.MonsterManager.Clear();
      for (Player* side : battle->sides) side->MonsterManager.StartWave(tick);
      return Enter(BothWavesStarted);
    case PlaceOpponent:
      PlaceOpponentTowers();
      return Enter(OpponentArrives);
    default:
      return;
  }
}

void TutorialStateMachine::PlaceOpponentTowers() {
  static constexpr std::array<VizaField::TutorialTower, 4> kTowers{
      {{{1, 1}, Fire}, {{1, 2}, Wind}, {{0, 2}, Electric}, {{0, 3}, Frozen}}};
  constexpr float kDelaySeconds = 0.5f;
  float delay = 0;
  for (const VizaField::TutorialTower& tower : kTowers)
    CallAfter(this, delay += kDelaySeconds, [this, tower] {
      battle->Opponent.VizaField.PlaceNormalTower(tower.pos, tower.vizaType, 1,
                                                  VizaCreationType::PlayerSummon);
    });
  CallAfter(this, delay + kDelaySeconds, [this] { Enter(OpponentIsReady); });
}

// ---- Functions that the timeline calls

bool TutorialStateMachine::Call(std::string_view functionName) {
  static constexpr std::pair<std::string_view, void (TutorialStateMachine::*)()> kFunctions[] = {
      {"StartWave", &TutorialStateMachine::StartWave},
      {"Pause", &TutorialStateMachine::Pause},
      {"Unpause", &TutorialStateMachine::Unpause},
      {"LeaveToHome", &TutorialStateMachine::LeaveToHome}};
  const auto found = std::ranges::find(kFunctions, functionName, [](const auto& one) { return one.first; });
  if (found == std::end(kFunctions)) return false;
  (this->*found->second)();
  return true;
}

void TutorialStateMachine::StartWave() {
  if (CurrentStep() == FirstWave) return;
  battle->Player.MonsterManager.StartWave(tick);
  Enter(FirstWave);
}

void TutorialStateMachine::Pause() {
  progressWhenUnpaused = CurrentPhaseStep();
  Enter(ReadHint);
}

void TutorialStateMachine::Unpause() {
  Log(Format("Unpause {0}", progressWhenUnpaused));
  SetGameState(Tutorial_Progress, progressWhenUnpaused);
}

void TutorialStateMachine::LeaveToHome() {
  AppService::Tracking().Event("tutorial_complete", {{"tutorial", "complete"}});
  GameScene::Instance()->LeaveGame();
}

}  // namespace Viza
