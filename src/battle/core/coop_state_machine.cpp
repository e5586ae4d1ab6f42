#include "battle/core/coop_state_machine.h"

#include "battle/core/battle.h"
#include "battle/core/tuning.h"
#include "rules/constants/battle.h"
#include "rules/for_debug.h"
#include "rules/waves/monster_spawner.h"

namespace Viza {

using enum GameState;

float CoopStateMachine::minWaveTime() { return Tuning().general.ctt; }

void CoopStateMachine::Do() {
  if (pause) return;
  if (Is(Waiting)) return Do_Waiting();
  if (Is(Starting)) return Do_Starting();
  if (Is(SelectingBoss)) return Do_CoopSelectingBoss();
  if (Is(Wave)) return Do_CoopWave();
}

void CoopStateMachine::Do_CoopSelectingBoss() {
  if (CurrentPhaseStep() == PhaseStep::Entered) {
    gameStateInfo.startServerTimestamp = GameTimestamp();
    gameStateInfo.waveRound += ForDebug::devShortWaveMode ? 5 : 1;
    gameStateInfo.currentBoss = SelectBoss();
    StartMusic(false);
    SetGameState(SelectingBoss, PhaseStep::Announced);
  }
  if (CurrentPhaseStep() == PhaseStep::Announced && HasElapsed(Constants::coopReadyWaveTime))
    SetGameState(Wave, PhaseStep::Entered);
}

// ---- Choosing the bosses

std::vector<BossType> CoopStateMachine::SelectBoss() {
  using enum BossType;
  const int round = gameStateInfo.waveRound;
  if (round > 50) return GetBossesByRound(5);
  if (round > 20) return GetBossesByRound((round - 1) / 10);
  constexpr std::array kThirdRoundBosses{None, Snake, Hunter, Beholder, GrimReaper, Silencer, Matrix};
  return {round % 3 == 0 ? kThirdRoundBosses[static_cast<std::size_t>(round / 3)] : None};
}

std::vector<BossType> CoopStateMachine::GetBossesByRound(int count) {
  using enum BossType;
  constexpr std::array kFirstBosses{GrimReaper, Silencer, Matrix, Beholder, Hunter};
  const int digit = gameStateInfo.waveRound % 10;
  if (digit % 2 != 0) return {None};
  return MakeRandomBosses(kFirstBosses[static_cast<std::size_t>(digit / 2)], count);
}

std::vector<BossType> CoopStateMachine::MakeRandomBosses(BossType first, int count) {
  std::vector<BossType> bosses{first};
  while (std::ssize(bosses) < std::max(count, 2)) bosses.push_back(GetRandomBoss());
  return bosses;
}

// ---- The wave

void CoopStateMachine::Do_CoopWave() {
  if (!isBGMPlaying) StartMusic(false);
  const bool isBossRound = FirstBoss() != BossType::None;
  const float minSeconds = isBossRound ? minBossTime : minWaveTime();
  if (CurrentPhaseStep() == PhaseStep::Entered) {
    gameStateInfo.startServerTimestamp = GameTimestamp();
    gameStateInfo.endServerTimestamp = GameTimestamp() + static_cast<int>(minSeconds * 1000);
    SetGameState(Wave, PhaseStep::Announced);
  }
  if (CurrentPhaseStep() == PhaseStep::Announced) {
    for (Player* side : battle->sides)
      isBossRound ? side->MonsterManager.StartBoss() : side->MonsterManager.StartWave(tick);
    SetGameState(Wave, PhaseStep::Fighting);
    NotifyWaveStarted();
  }
  if (CurrentPhaseStep() == PhaseStep::Fighting) {
    for (Player* side : battle->sides) {
      if (!side->IsPlayerSelf() && ForDebug::devSingleMode) continue;
      isBossRound ? side->MonsterManager.InBoss() : side->MonsterManager.InWaveCoop();
    }
  }
  EndCoopWaveIfOver(minSeconds, &MonsterManager::CheckEndCoopWave, isBossRound);
  PauseAfterCoopWave();
}

}  // namespace Viza
