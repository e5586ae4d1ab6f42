#include "battle/core/battle.h"
#include "engine/format.h"
#include "engine/log.h"
#include "rules/constants/battle.h"
#include "rules/waves/monster_spawner.h"

// Spawns monsters and bosses, and detects the end of a wave.

namespace Viza {

int MonsterManager::TickInWave() const { return player.battle.GSM->tick - tickStartWave; }

/// Whether this client adds monsters to this side. In co-op and dungeons, the master adds new monsters only
/// to its own side.
bool MonsterManager::HasSpawnAuthority() const {
  return player.battle.IsMaster() && (!player.battle.IsCoopLike() || player.IsPlayerSelf());
}

// ---- Waves

void MonsterManager::StartWave(int tick) {
  tickStartWave = tick;
  waveMonstersHPSum = 0;
}

void MonsterManager::InWave() {
  CatchAndLog("spawning monsters", [this] { SpawnScheduledMonsters(false); });
}
void MonsterManager::InWaveCoop() {
  CatchAndLog("spawning monsters", [this] { SpawnScheduledMonsters(true); });
}

void MonsterManager::SpawnScheduledMonsters(bool isCoop) {
  if (!player.battle.IsMaster()) return;
  const int wave = player.battle.GSM->gameStateInfo.waveRound, now = TickInWave();
  const auto info =
      isCoop ? monsterSpawner->GetCoopMonster(wave, now) : monsterSpawner->GetMonster(wave, now);
  if (info) Spawn(info->monsterType, player.owner, info->HP, info->coeffSP);
  std::erase_if(reservedMonsters, [this, now](const ReservedMonster& one) {
    if (one.tickInWave != now) return false;
    Spawn(MonsterType::Normal, one.initPlayer, one.HP, one.coeffSP);
    return true;
  });
}

void MonsterManager::RespawnToOther(Owner initPlayer) {
  const GameStateMachine& GSM = *player.battle.GSM;
  if (player.battle.IsCoopLike() || !GSM.Is(GameState::Wave)) return;
  const int due = TickInWave() + player.battle.SecondsToTicks(Constants::monsterRespawnDelayTime);
  player.other->MonsterManager.ReserveSpawn(initPlayer, due);
}

/// Schedules a monster for the given tick. It gets the hit points that monsters have now, not those of the
/// time when it appears.
void MonsterManager::ReserveSpawn(Owner initPlayer, int targetTickInWave) {
  const int wave = player.battle.GSM->gameStateInfo.waveRound;
  reservedMonsters.push_back({targetTickInWave, initPlayer, monsterSpawner->GetCurrentHP(wave, TickInWave()),
                              monsterSpawner->GetCoeffSP(wave)});
}

void MonsterManager::Clear() {
  if (!player.battle.IsMaster()) return;
  for (std::size_t i = 0; i < monsters.size(); ++i) {
    if (!monsters[i]->IsActive()) continue;
    waveMonstersHPSum += monsters[i]->HP;
    monsters[i]->Remove();
  }
  reservedMonsters.clear();
}

// ---- Bosses

void MonsterManager::StartBoss() {
  tickStartBoss = player.battle.GSM->tick;
  if (player.battle.IsMaster()) player.battle.GSM->StartBoss();
}

void MonsterManager::InBoss() {
  if (!HasSpawnAuthority()) return;
  GameStateMachine& GSM = *player.battle.GSM;
  const bool isDungeon = player.battle.gameMode == GameMode::Dungeon;
  const std::vector<BossType>& bosses = GSM.gameStateInfo.currentBoss;
  // Except in dungeons, each boss appears twice: on both paths in a duel, and one after the other in co-op.
  const int count = GSM.GetSpawnedBossCount();
  const auto next = static_cast<std::size_t>(isDungeon ? count : count / 2);
  if (next >= bosses.size()) return;

  int tick = GSM.tick - (isDungeon ? tickStartWave : tickStartBoss);
  if (player.battle.gameMode == GameMode::Coop && tick >= tickBossInterval && count >= 1) {
    tickStartBoss = GSM.tick;
    tick = 0;
  }
  const int wave = GSM.gameStateInfo.waveRound;
  const std::vector<int>& due = monsterSpawner->GetWaveInfo(wave).bossScenarios;
  // The boss may be overdue if there was no master when it was due.
  if (isDungeon && next < due.size()) tick = std::min(tick, due[next]);
  const auto info = monsterSpawner->GetBoss(wave, tick);
  if (!info) return;
  Log(Format("SpawnBoss {0} ({1}): {2}", wave, tick, NameOf(bosses[next])));
  SpawnBoss(bosses[next], info->HP + waveMonstersHPSum / 2, info->coeffSP);
  GSM.IncreaseBossCount();
}

// ---- The end of a wave or boss fight
// These functions check `monsters`, because the sorted lists don't have the monsters of this step yet.

bool MonsterManager::CheckEndBoss() const {
  return player.battle.IsMaster() && player.battle.GSM->tick > tickStartBoss && monsters.empty();
}

bool MonsterManager::CheckEndCoopWave(bool isBossWave) const {
  const GameStateMachine& GSM = *player.battle.GSM;
  const int bosses = isBossWave ? 2 * static_cast<int>(GSM.gameStateInfo.currentBoss.size()) : 0;
  return player.battle.IsMaster() && GSM.tick > tickStartWave && GSM.GetSpawnedBossCount() >= bosses &&
         monsters.empty();
}

bool MonsterManager::CheckEndDungeonWave(bool isBossWave) const {
  const GameStateMachine& GSM = *player.battle.GSM;
  const int bosses = isBossWave ? static_cast<int>(GSM.gameStateInfo.currentBoss.size()) : 0;
  const int minTicks = isBossWave ? 200 * bosses + 200 : 1;
  return player.battle.IsMaster() && GSM.tick >= tickStartWave + minTicks &&
         GSM.GetSpawnedBossCount() >= bosses && monsters.empty();
}

}  // namespace Viza
