/*
 * Converts between experience and levels with one table, in which entry L - 1 is the experience
 * where level L begins. GetNextLevelRate finds the level first and then measures the experience
 * against that level's two bounds.
 */
#include "rules/ranks/exp_rule.h"

#include <array>
#include <limits>

#include "rules/ranks/threshold_levels.h"

namespace Viza::ExpRule {

namespace {

// The last entry is a sentinel. GetLevelOrOne returns 1 from the last threshold on, so without it
// a player with 80000 would fall back to level 1.
constexpr std::array ExpByLevel{0,     5,     10,
                                20,    30,    40,
                                60,    80,    100,
                                130,   160,   200,
                                250,   300,   360,
                                430,   520,   630,
                                760,   920,   1160,
                                1440,  1800,  2200,
                                2600,  3200,  3800,
                                4600,  5500,  6600,
                                7800,  9200,  10800,
                                12600, 15000, 17500,
                                20000, 22500, 25000,
                                28000, 31600, 35000,
                                40000, 45000, 50000,
                                55000, 60000, 65000,
                                70000, 80000, std::numeric_limits<int>::max()};
constexpr int MaxLevel = 50;
static_assert(ExpByLevel.size() == MaxLevel + 1);

// The clamp ends at the entry before the sentinel, so the sentinel is never returned as a bound.
int Threshold(int level) { return ExpByLevel[static_cast<std::size_t>(std::clamp(level, 0, MaxLevel - 1))]; }

}  // namespace

int GetLevel(int exp) { return GetLevelOrOne(ExpByLevel, exp); }

// Level 50 uses the bounds of level 49, 70000 and 80000, which keeps the divisor in
// GetNextLevelRate above zero. For example, 85000 gives a rate of 1.5.
int GetBaseExp(int level) { return Threshold(std::min(level, MaxLevel - 1) - 1); }
int GetNextExp(int level) { return Threshold(level); }

float GetNextLevelRate(int exp) {
  const int level = GetLevel(exp);
  const int base = GetBaseExp(level);
  const int next = GetNextExp(level);
  return static_cast<float>(exp - base) / static_cast<float>(next - base);
}

}  // namespace Viza::ExpRule
