#pragma once
#include <vector>

#include "rules/rewards/gacha.h"

namespace Viza {

struct ConstantsGeneral;

/// The towers that a gacha can give, with their probabilities. The client displays them, and the server uses
/// them to pick towers.
namespace GachaRule {

struct GachaChance {
  VizaType tower{};
  float probability = 0;  // probability from 0 to 1, for a pull without a guaranteed rarity
  int amount = 0;
  bool chanceUp = false;
};

/// Returns the towers whose chance is raised today. Empty if the gacha has none.
std::vector<VizaType> GetChanceUpTowers(const GachaInfo& gacha,
                                        const std::vector<GachaChanceUpInfo>& chanceUp, int now);

/// Returns the chance of each tower. The towers of the last distribution come first. Within each
/// distribution, the lowest chance comes first.
std::vector<GachaChance> GetChances(const ConstantsGeneral& general,
                                    const std::vector<RarityDistribution>& distributions,
                                    const std::vector<GachaLowChanceInfo>& lowChance,
                                    const std::vector<VizaType>& chanceUpTowers);

}  // namespace GachaRule
}  // namespace Viza
