#include "rules/waves/monster_spawner.h"

#include <algorithm>

#include "engine/clock.h"
#include "rules/constants/battle.h"
#include "rules/title_data.h"

namespace Viza {

namespace {

constexpr float kMaxTicks = 1e9f;  // no battle lasts that long

float GetStepSeconds() { return World::Current().GetClock().fixedStep; }

/// Returns the hit points of a monster from `spawnScenarios`, relative to a normal one.
float HPFactor(MonsterType type) {
  switch (type) {
    case MonsterType::Speed:
      return 0.5f;
    case MonsterType::Big:
      return 5;
    default:
      return 1;
  }
}

std::optional<MonsterType> FindSpawnType(const WaveInfo& info, int tick, float stepTime) {
  // Returns the type's interval in ticks. Returns 0 if the type doesn't appear regularly, because its
  // interval is shorter than a tick or longer than any battle.
  const auto periodOf = [&](MonsterType type) {
    const float ticks = info.Interval(type) / stepTime;
    return ticks >= 1 && ticks < kMaxTicks ? static_cast<int>(ticks) : 0;
  };
  if (tick == 0) {
    for (const MonsterType type : {MonsterType::Normal, MonsterType::Big, MonsterType::Speed})
      if (periodOf(type) > 0) return type;
    return std::nullopt;
  }
  for (const MonsterType type : {MonsterType::Big, MonsterType::Speed, MonsterType::Normal})
    if (const int period = periodOf(type); period > 0 && tick % period == 0) return type;
  return std::nullopt;
}

std::optional<MonsterSpawner::SpawnInfo> FindSpawn(const WaveInfo& info, int tick, std::int64_t hp) {
  const float stepTime = GetStepSeconds();
  if (info.totalTime < static_cast<float>(tick) * stepTime) return std::nullopt;
  MonsterSpawner::SpawnInfo spawn{.HP = hp, .coeffSP = info.coeffSP};
  if (const MonsterType* scripted = info.spawnScenarios.Find(tick)) {
    spawn.monsterType = *scripted;
    spawn.HP = static_cast<std::int64_t>(HPFactor(*scripted) * static_cast<float>(hp));
    return spawn;
  }
  const std::optional<MonsterType> type = FindSpawnType(info, tick, stepTime);
  if (!type) return std::nullopt;
  spawn.monsterType = *type;
  if (*type == MonsterType::Speed) spawn.HP /= 2;
  if (*type == MonsterType::Big) spawn.HP *= 5;
  return spawn;
}

}  // namespace

void MonsterSpawner::Init(GameType type, GameMode mode, std::shared_ptr<const DungeonWaveInfo> dungeon,
                          int dungeonLevel) {
  m_type = type;
  m_mode = mode;
  battleWaveInfo.Init(TitleData::instance().constants().general);
  dungeonWaveInfo = std::move(dungeon);
  dLevel = dungeonLevel;
  m_dungeonWaves.clear();
}

const WaveInfo& MonsterSpawner::GetWaveInfo(int wave) {
  if (m_type == GameType::TowerBalance) return TowerBalanceWaveInfo::Get();
  if (m_type == GameType::Tutorial) return TutorialWaveInfo::Get();
  if (m_mode == GameMode::Coop) return coopWaveInfo.Get(wave, TitleData::instance().constants().general);
  if (m_mode != GameMode::Dungeon) return battleWaveInfo.Get(wave);

  const auto known = m_dungeonWaves.find(wave);
  if (known != m_dungeonWaves.end()) return known->second;
  return m_dungeonWaves[wave] = dungeonWaveInfo ? dungeonWaveInfo->Get(wave, dLevel)
                                                : DungeonWaveInfo::Default().Get(wave, dLevel);
}

std::int64_t MonsterSpawner::GetCurrentHP(const WaveInfo& info, int tick) {
  const float stepTime = GetStepSeconds();
  // If levelTime is shorter than a step or NaN, the monsters don't get stronger.
  if (!(info.levelTime >= stepTime)) return info.initialHP;
  const float time = stepTime * static_cast<float>(tick);
  // The division alone isn't exact, so start one level lower and count up.
  auto level = static_cast<std::int64_t>(std::max(time / info.levelTime - 1, 0.0f));
  while (time >= info.levelTime * static_cast<float>(level + 1)) ++level;
  return info.initialHP + info.diffHP * level;
}

std::optional<MonsterSpawner::SpawnInfo> MonsterSpawner::GetMonster(int wave, int tick) {
  const WaveInfo& info = GetWaveInfo(wave);
  return FindSpawn(info, tick, GetCurrentHP(info, tick));
}

std::optional<MonsterSpawner::SpawnInfo> MonsterSpawner::GetCoopMonster(int wave, int tick) {
  const WaveInfo& info = GetWaveInfo(wave);
  std::int64_t hp = GetCurrentHP(info, tick);
  if (wave >= Constants::coopStartProportionWave)
    hp = static_cast<std::int64_t>(static_cast<double>(hp) * (wave / 10 / 10.0 + 1));
  return FindSpawn(info, tick, hp);
}

std::optional<MonsterSpawner::BossInfo> MonsterSpawner::GetBoss(const WaveInfo& info, int tick) {
  const bool appears =
      info.bossScenarios.empty() ? tick == 0 : std::ranges::count(info.bossScenarios, tick) > 0;
  if (!appears) return std::nullopt;
  return BossInfo{info.bossHP, info.coeffSP};
}

int MonsterSpawner::GetFinalWave() const {
  return m_mode == GameMode::Dungeon && dungeonWaveInfo ? dungeonWaveInfo->GetFinalWave() : 0;
}

std::vector<BossType> MonsterSpawner::SelectBosses(int wave) const {
  if (m_mode != GameMode::Dungeon || !dungeonWaveInfo) return {};
  return dungeonWaveInfo->Bosses(wave);
}

}  // namespace Viza
