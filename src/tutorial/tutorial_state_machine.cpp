#include "tutorial/tutorial_state_machine.h"

#include "battle/scene/game_scene.h"
#include "core/app_service.h"
#include "core/kits/tracking_manager.h"
#include "engine/format.h"

namespace Viza {

using enum GameState;
using enum VizaType;

TutorialStateMachine* TutorialStateMachine::Instance() {
  const GameScene* scene = GameScene::Instance();
  return scene && scene->Battle ? dynamic_cast<TutorialStateMachine*>(scene->Battle->GSM.get()) : nullptr;
}

bool TutorialStateMachine::IsAsking() {
  const GameScene* scene = GameScene::Instance();
  return scene && scene->GetCurrentPopup();
}

// ---- A step

void TutorialStateMachine::OnFixedStep() {
  if (!StandsStill()) {
    m_stoppedAt = GameTimestamp();
    return GameStateMachine::OnFixedStep();
  }
  // The clock stands still as well, or the towers would make up for the pause with a hail of shots.
  pausedTimestamp += GameTimestamp() - m_stoppedAt;
  battle->Player.VizaField.OnFrame(battle->fixedStep);  // a tower that is dragged moves all the same
  if (!IsAsking()) Do();
}

void TutorialStateMachine::Do() {
  switch (gameStateInfo.gameState) {
    case Waiting:
      return SetGameState(Tutorial_Waiting, 0);
    case Tutorial_Waiting:
      return SetGameState(Tutorial_Progress, 0);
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
  m_reached.emplace(state, progress);
}

// ---- While monsters walk

void TutorialStateMachine::Do_Progress() {
  progressWhenUnpaused = Progress();
  Player& player = battle->Player;
  const auto isRich = [&](int points) { return player.SP() >= points; };
  switch (Progress()) {
    case 0:
      gameStateInfo.startServerTimestamp = GameTimestamp();
      player.VizaField.InstallGimmickForTutorial();
      player.VizaField.SetTutorialDraggable(false);
      player.VizaField.SetTutorialSummonTowers(
          {{{1, 1}, Wind}, {{1, 2}, Fire}, {{2, 1}, Frozen}, {{2, 2}, Soul}});
      return SetGameState(Tutorial_Progress, 1);
    case 2:
    case 4:
    case 5:
      return player.MonsterManager.InWave();
    case 3:
      player.MonsterManager.InWave();
      if (!isRich(80)) return;
      player.VizaField.SetTutorialSummonTowers({{{2, 3}, Soul}});
      return SetGameState(Tutorial_Pause, 2);
    case 6:
      player.MonsterManager.InWave();
      return isRich(300) ? SetGameState(Tutorial_Pause, 14) : void();
    case 20:
      for (Player* side : battle->sides) side->MonsterManager.InWave();
      return;
    default:
      return;
  }
}

// ---- While the player has something to do

/// A summon adds a tower, a merge takes one away. Who has summoned before he was told to has done it as well.
void TutorialStateMachine::Do_Pause() {
  Player& player = battle->Player;
  VizaField& field = player.VizaField;
  const int count = field.GetTotalVizaCount(), change = count - lastCount;
  const auto goOn = [&](GameState state, int progress) {
    lastCount = count;
    SetGameState(state, progress);
  };
  const auto nextMerge = [&](VizaType dragged, FieldPosition from, VizaType result) {
    field.SetTutorialDraggableTower(dragged, from);
    field.SetTutorialMergeResult(result);
  };
  switch (Progress()) {
    case 1001:
      return count >= 1 ? goOn(Tutorial_Pause, 1) : void();
    case 1:
      return count == 4 ? goOn(Tutorial_Progress, 3) : void();
    case 2:
      if (change != 1) return;
      nextMerge(Soul, {2, 2}, Wind);
      return goOn(Tutorial_Pause, 3);
    case 3:
      if (change != -1) return;
      field.SetTutorialSummonTowers({{{0, 1}, Soul}, {{0, 2}, Soul}});
      return goOn(Tutorial_Pause, 4);
    case 4:
      if (change != 2) return;
      nextMerge(Soul, {0, 1}, Fire);
      return goOn(Tutorial_Pause, 5);
    case 5:
      if (change != -1) return;
      field.SetTutorialSummonTowers({{{0, 0}, Fire}, {{0, 3}, Wind}});
      return goOn(Tutorial_Pause, 6);
    case 6:
      return change == 2 ? goOn(Tutorial_Progress, 4) : void();
    case 8:
      nextMerge(Fire, {0, 0}, Fire);
      return goOn(Tutorial_Pause, 9);
    case 9:
      if (change != -1) return;
      nextMerge(Wind, {1, 1}, Wind);
      return goOn(Tutorial_Pause, 10);
    case 10:
      if (change != -1) return;
      nextMerge(Wind, {0, 3}, Electric);
      return goOn(Tutorial_Pause, 11);
    case 11:
      if (change != -1) return;
      nextMerge(Fire, {0, 2}, Electric);
      return goOn(Tutorial_Pause, 12);
    case 12:
      if (change != -1) return;
      nextMerge(Electric, {1, 2}, Wind);
      return goOn(Tutorial_Pause, 13);
    case 13:
      if (change != -1) return;
      nextMerge(None, {-1, -1}, None);
      return goOn(Tutorial_Pause, 1013);
    case 14:
      player.tutorialPowerUpEnabled = false;
      player.tutorialPowerUpTower = Wind;
      return SetGameState(Tutorial_Pause, 15);
    case 15:
      return player.GetVizaPowerUp(Wind) == 2 ? SetGameState(Tutorial_Pause, 16) : void();
    case 16:
      if (player.GetVizaPowerUp(Wind) != 3) return;
      player.tutorialPowerUpTower = None;
      return SetGameState(Tutorial_Pause, 17);
    case 20:
      player.MonsterManager.Clear();
      for (Player* side : battle->sides) side->MonsterManager.StartWave(tick);
      return SetGameState(Tutorial_Pause, 21);
    case 22:
      PlaceOpponentTowers();
      return SetGameState(Tutorial_Pause, 23);
    default:
      return;
  }
}

void TutorialStateMachine::PlaceOpponentTowers() {
  static constexpr std::array<VizaField::TutorialTower, 4> kTowers{
      {{{1, 1}, Fire}, {{1, 2}, Wind}, {{0, 2}, Electric}, {{0, 3}, Frozen}}};
  constexpr float kApart = 0.5f;
  float delay = 0;
  for (const VizaField::TutorialTower& tower : kTowers)
    CallAfter(this, delay += kApart, [this, tower] {
      battle->Opponent.VizaField.PlaceNormalTower(tower.pos, tower.vizaType, 1,
                                                  VizaCreationType::PlayerSummon);
    });
  CallAfter(this, delay + kApart, [this] { SetGameState(Tutorial_Pause, 24); });
}

// ---- What the timeline calls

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
  if (Progress() == 2) return;
  battle->Player.MonsterManager.StartWave(tick);
  SetGameState(Tutorial_Progress, 2);
}

void TutorialStateMachine::Pause() {
  progressWhenUnpaused = Progress();
  SetGameState(Tutorial_Pause, 0);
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
