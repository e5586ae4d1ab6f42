#include "battle/core/dungeon_state_machine.h"

#include "battle/core/battle.h"
#include "battle/core/tuning.h"
#include "rules/constants/battle.h"
#include "rules/for_debug.h"
#include "rules/waves/monster_spawner.h"

namespace Viza {

using enum GameState;

float DungeonStateMachine::minWaveTime() { return Tuning().general.ctt; }

void DungeonStateMachine::Do() {
  if (pause) return;
  if (Is(Waiting)) return Do_Waiting();
  if (Is(Starting)) return Do_Starting();
  if (Is(SelectingBoss)) return Do_DungeonSelectingBoss();
  if (Is(Wave)) return Do_DungeonWave();
}

int DungeonStateMachine::FinalWave() const {
  return battle->Player.MonsterManager.monsterSpawner->GetFinalWave();
}

void DungeonStateMachine::Do_DungeonSelectingBoss() {
  if (CurrentPhaseStep() == PhaseStep::Entered) {
    gameStateInfo.startServerTimestamp = GameTimestamp();
    gameStateInfo.waveRound += ForDebug::devShortWaveMode ? 5 : 1;
    const int finalWave = FinalWave();
    if (gameStateInfo.waveRound > finalWave) {
      gameStateInfo.waveRound = finalWave;
      // The final wave is 0 if the dungeon's file is missing. Then the battle ends as a surrender, so that it
      // doesn't count as completed.
      if (HasAuthority()) battle->Finish(&battle->Player, finalWave == 0);
      return;
    }
    gameStateInfo.currentBoss =
        battle->Player.MonsterManager.monsterSpawner->SelectBosses(gameStateInfo.waveRound);
    StartMusic(false);
    SetGameState(SelectingBoss, PhaseStep::Announced);
  }
  if (CurrentPhaseStep() == PhaseStep::Announced && HasElapsed(Constants::coopReadyWaveTime))
    SetGameState(Wave, PhaseStep::Entered);
}

void DungeonStateMachine::Do_DungeonWave() {
  if (!isBGMPlaying) StartMusic(false);
  const BossType boss = FirstBoss();
  const bool hasBoss = boss != BossType::None;
  const bool isBossAlone = boss == BossType::Souler || boss == BossType::Reinforcer;
  const float minSeconds = isBossAlone ? minBossTime : minWaveTime();
  if (CurrentPhaseStep() == PhaseStep::Entered) {
    gameStateInfo.startServerTimestamp = GameTimestamp();
    gameStateInfo.endServerTimestamp = GameTimestamp() + static_cast<int>(minSeconds * 1000);
    SetGameState(Wave, PhaseStep::Announced);
  }
  if (CurrentPhaseStep() == PhaseStep::Announced) {
    for (Player* side : battle->sides) {
      if (hasBoss) side->MonsterManager.StartBoss();
      side->MonsterManager.StartWave(tick);
    }
    SetGameState(Wave, PhaseStep::Fighting);
    NotifyWaveStarted();
  }
  if (CurrentPhaseStep() == PhaseStep::Fighting) {
    for (Player* side : battle->sides) {
      if (!side->IsPlayerSelf() && ForDebug::devSingleMode) continue;
      if (hasBoss) side->MonsterManager.InBoss();
      if (!isBossAlone) side->MonsterManager.InWaveCoop();
    }
  }
  EndCoopWaveIfOver(minSeconds, &MonsterManager::CheckEndDungeonWave, hasBoss);
  PauseAfterCoopWave();
}

}  // namespace Viza
