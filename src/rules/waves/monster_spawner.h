#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "rules/waves/dungeon_wave_info.h"
#include "rules/waves/wave_tables.h"

namespace Viza {

/// Determines which monsters appear on one side of a battle in each tick of a wave, and how strong they are.
/// A tick is a fixed step of the clock.
class MonsterSpawner {
 public:
  struct SpawnInfo {
    MonsterType monsterType{};
    Owner initPlayer{};
    std::int64_t HP = 0;
    int coeffSP = 0;
  };
  struct BossInfo {
    std::int64_t HP = 0;
    int coeffSP = 0;
  };

  /// Chooses the waves of a battle. `dungeon` is the dungeon's wave file; without it, a dungeon has built-in
  /// waves.
  void Init(GameType type, GameMode mode, std::shared_ptr<const DungeonWaveInfo> dungeon = nullptr,
            int dungeonLevel = 0);

  const WaveInfo& GetWaveInfo(int wave);
  float GetTotalTime(int wave) { return GetWaveInfo(wave).totalTime; }
  float GetBossTime(int) const { return 300; }
  float GetCoopTime(int) const { return 300; }

  std::optional<SpawnInfo> GetMonster(int wave, int tick);
  /// Like GetMonster, but increases the hit points in late waves.
  std::optional<SpawnInfo> GetCoopMonster(int wave, int tick);
  std::optional<BossInfo> GetBoss(int wave, int tick) { return GetBoss(GetWaveInfo(wave), tick); }
  int GetCoeffSP(int wave) { return GetCoeffSP(GetWaveInfo(wave)); }
  /// The hit points of a normal monster.
  std::int64_t GetCurrentHP(int wave, int tick) { return GetCurrentHP(GetWaveInfo(wave), tick); }

  static std::optional<BossInfo> GetBoss(const WaveInfo& info, int tick);
  static int GetCoeffSP(const WaveInfo& info) { return info.coeffSP; }
  static std::int64_t GetCurrentHP(const WaveInfo& info, int tick);

  /// The last wave of the dungeon, or 0 if the battle has no dungeon file.
  int GetFinalWave() const;
  /// Returns the bosses of a wave from the dungeon's file, or only `BossType::None` if the wave has none.
  /// Empty if the battle has no such file.
  std::vector<BossType> SelectBosses(int wave) const;

 private:
  GameType m_type{};
  GameMode m_mode{};
  BattleWaveInfo battleWaveInfo;
  CoopWaveInfo coopWaveInfo;
  std::shared_ptr<const DungeonWaveInfo> dungeonWaveInfo;
  int dLevel = 0;
  std::unordered_map<int, WaveInfo> m_dungeonWaves;
};

}  // namespace Viza
