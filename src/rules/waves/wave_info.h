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
  float levelTime = 0;         // after each such period, new monsters have `diffHP` more
  std::int64_t initialHP = 0;  // of a normal monster
  std::int64_t diffHP = 0;
  int coeffSP = 0;
  std::array<float, kValues<MonsterType>.size()> spawnInterval{};  // by the type of monster; 0: none appears
  OrderedMap<int, MonsterType> spawnScenarios;                     // scripted monsters by tick
  std::vector<int> bossScenarios;                                  // ticks at which the bosses appear
  std::int64_t bossHP = 0;

  /// The length in ticks of 1/60 second.
  int TotalTicks() const;

  float& Interval(MonsterType type) { return spawnInterval[static_cast<std::size_t>(type)]; }
  float Interval(MonsterType type) const { return spawnInterval[static_cast<std::size_t>(type)]; }
};

}  // namespace Viza
