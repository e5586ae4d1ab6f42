#include "rules/towers/king_tower_rule.h"

#include "rules/towers/tower_growth.h"

namespace Viza::KingTowerRule {

namespace {

constexpr std::array maxClassLevel{10, 8, 6, 4};
constexpr std::array KingLevelCompensation{0, 2, 4, 6};

constexpr GrowthTable<10> costCoin(maxClassLevel, {{{0, 10, 50, 100, 500, 1000, 2000, 5000, 10000, 50000},
                                                    {0, 100, 500, 1000, 2000, 5000, 10000, 50000},
                                                    {0, 500, 1000, 5000, 10000, 50000},
                                                    {0, 5000, 10000, 50000}}});
constexpr GrowthTable<10> costTowerFraction(maxClassLevel, {{{1, 5, 10, 20, 50, 100, 200, 500, 1000, 2000},
                                                             {1, 5, 10, 20, 50, 100, 200, 500},
                                                             {1, 5, 10, 20, 50, 100},
                                                             {1, 5, 10, 20}}});

}  // namespace

bool IsMaxClassLevel(Rarity rarity, int classLevel) {
  return classLevel >= maxClassLevel[static_cast<std::size_t>(rarity)];
}

int GetNextCostCoin(Rarity rarity, int classLevel) { return costCoin.Next(rarity, classLevel); }
int GetNextCostTowerFraction(Rarity rarity, int classLevel) {
  return costTowerFraction.Next(rarity, classLevel);
}
int GetSpentCostTowerFraction(Rarity rarity, int classLevel) {
  return costTowerFraction.SumUpToLevel(rarity, classLevel);
}

bool IsUpgradable(Rarity rarity, int classLevel, int count) {
  if (classLevel < 1 || IsMaxClassLevel(rarity, classLevel)) return false;
  return count - GetSpentCostTowerFraction(rarity, classLevel) >=
         GetNextCostTowerFraction(rarity, classLevel);
}

int GetKingLevel(Rarity rarity, int classLevel) {
  return classLevel < 1 ? 0 : classLevel + KingLevelCompensation[static_cast<std::size_t>(rarity)];
}

}  // namespace Viza::KingTowerRule
