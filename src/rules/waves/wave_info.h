#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "engine/ordered_map.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The monsters of one wave. Times are in seconds.
struct WaveInfo {
  float totalTime = 0;
  float levelTime = 0;         // interval at which the hit points of new normal monsters increase by `diffHP`
  std::int64_t initialHP = 0;  // a normal monster's hit points at the start of the wave
  std::int64_t diffHP = 0;
  int coeffSP = 0;
  // Seconds between two monsters of the same type. All are 0 in a wave with `spawnScenarios`.
  std::array<float, kValues<MonsterType>.size()> spawnInterval{};
  OrderedMap<int, MonsterType> spawnScenarios;  // scripted monsters by tick
  std::vector<int> bossScenarios;               // ticks at which a dungeon's bosses appear
  std::int64_t bossHP = 0;

  /// The wave's length in sixtieths of a second. The ticks of a battle are longer: 1/50 second.
  int TotalTicks() const;

  float& Interval(MonsterType type) { return spawnInterval[static_cast<std::size_t>(type)]; }
  float Interval(MonsterType type) const { return spawnInterval[static_cast<std::size_t>(type)]; }
};

}  // namespace Viza
