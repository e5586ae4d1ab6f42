#pragma once
#include <vector>

#include "rules/rewards/gacha.h"

namespace Viza {

/// What a gacha can give, and how likely. The player is shown exactly what the services draw by.
namespace GachaRule {

struct GachaChance {
  VizaType tower{};
  float share = 0;  // of all openings, from 0 to 1
  int amount = 0;
  bool chanceUp = false;
};

/// The towers whose chance is raised today; none for a gacha without such days.
std::vector<VizaType> GetChanceUpTowers(const GachaInfo& gacha,
                                        const std::vector<GachaChanceUpInfo>& chanceUp, int now);

/// The chance of each tower: those of the last distribution first, and of each the smallest first.
std::vector<GachaChance> GetChances(const std::vector<RarityDistribution>& distributions,
                                    const std::vector<GachaLowChanceInfo>& lowChance,
                                    const std::vector<VizaType>& chanceUpTowers);

}  // namespace GachaRule
}  // namespace Viza
