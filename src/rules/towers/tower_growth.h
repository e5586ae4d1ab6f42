#pragma once
#include <algorithm>
#include <array>
#include <cstddef>
#include <numeric>

#include "rules/towers/tower_types.h"

namespace Viza {

/// The costs or gains of upgrades by rarity and class level. The value at index L belongs to the upgrade from
/// level L to L + 1. Level 0 is a tower that isn't owned, so the first value is for unlocking it.
template <std::size_t kLevelCount>
class GrowthTable {
 public:
  using Rows = std::array<std::array<int, kLevelCount>, 4>;
  constexpr GrowthTable(const std::array<int, 4>& maxClassLevel, const Rows& rows)
      : m_maxLevels(maxClassLevel), m_rows(rows) {}

  /// The value of the next upgrade. 0 if the tower isn't owned or has the highest level.
  constexpr int Next(Rarity rarity, int classLevel) const {
    const auto row = static_cast<std::size_t>(rarity);
    return classLevel < 1 || classLevel >= m_maxLevels[row]
               ? 0
               : m_rows[row][static_cast<std::size_t>(classLevel)];
  }
  /// The sum of all upgrades up to a class level.
  constexpr int SumUpToLevel(Rarity rarity, int classLevel) const {
    const auto& row = m_rows[static_cast<std::size_t>(rarity)];
    return std::accumulate(row.begin(),
                           row.begin() + std::clamp(classLevel, 0, static_cast<int>(kLevelCount)), 0);
  }
  /// The sum of the next `addLevel` upgrades. 0 unless all of them are possible.
  constexpr int SumNextUpgrades(Rarity rarity, int classLevel, int addLevel) const {
    if (classLevel < 1 || addLevel < 1 ||
        addLevel > m_maxLevels[static_cast<std::size_t>(rarity)] - classLevel)
      return 0;
    return SumUpToLevel(rarity, classLevel + addLevel) - SumUpToLevel(rarity, classLevel);
  }

 private:
  std::array<int, 4> m_maxLevels;
  Rows m_rows;
};

}  // namespace Viza
