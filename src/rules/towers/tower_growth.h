#pragma once
#include <algorithm>
#include <array>
#include <cstddef>
#include <numeric>

#include "rules/towers/tower_types.h"

namespace Viza {

/// A value for each class level of each rarity: what it takes, or gives, to leave that level. Level 0 is a
/// tower that is not owned, and its column the piece that unlocks it.
template <std::size_t kLevels>
class GrowthTable {
 public:
  using Rows = std::array<std::array<int, kLevels>, 4>;
  constexpr GrowthTable(const std::array<int, 4>& maxClassLevel, const Rows& rows)
      : m_max(maxClassLevel), m_rows(rows) {}

  /// 0 for a tower that is not owned or cannot grow.
  constexpr int Next(Rarity rarity, int classLevel) const {
    const auto row = static_cast<std::size_t>(rarity);
    return classLevel < 1 || classLevel >= m_max[row] ? 0 : m_rows[row][static_cast<std::size_t>(classLevel)];
  }
  /// The sum of the levels below.
  constexpr int Spent(Rarity rarity, int classLevel) const {
    const auto& row = m_rows[static_cast<std::size_t>(rarity)];
    return std::accumulate(row.begin(), row.begin() + std::clamp(classLevel, 0, static_cast<int>(kLevels)),
                           0);
  }
  /// The sum of some upgrades in a row; 0 unless all of them are possible.
  constexpr int Quick(Rarity rarity, int classLevel, int addLevel) const {
    if (classLevel < 1 || addLevel < 1 || addLevel > m_max[static_cast<std::size_t>(rarity)] - classLevel)
      return 0;
    return Spent(rarity, classLevel + addLevel) - Spent(rarity, classLevel);
  }

 private:
  std::array<int, 4> m_max;
  Rows m_rows;
};

}  // namespace Viza
