#include "rules/rewards/gacha_rule.h"

#include <algorithm>
#include <ranges>

#include "rules/time_helper.h"
#include "rules/towers/rarity_rule.h"

namespace Viza::GachaRule {

std::vector<VizaType> GetChanceUpTowers(const GachaInfo& gacha,
                                        const std::vector<GachaChanceUpInfo>& chanceUp, int now) {
  const auto info = std::ranges::find(chanceUp, gacha.chanceUpType, &GachaChanceUpInfo::type);
  if (gacha.chanceUpType == GachaChanceUpType::None || info == chanceUp.end() || info->groups.empty())
    return {};
  const int start = TimeHelper::ToTimestamp(TimeHelper::ToDateTimeIso8601Format(info->startDate));
  const auto day = static_cast<std::size_t>(std::max(now - start, 0) / 86'400);
  return info->groups[day % info->groups.size()].towerTypes;
}

namespace {

/// Divides the weight of a rarity among its towers. Those in `lowChance` have a separate share.
std::vector<GachaChance> ChancesOfRarity(const ConstantsGeneral& general,
                                         const RarityDistribution& distribution,
                                         const std::vector<GachaLowChanceInfo>& lowChance,
                                         const std::vector<VizaType>& excluded) {
  const std::vector<VizaType> towers = RarityRule::GetAllRarityCards(general, distribution.rarity, excluded);
  const auto low = std::ranges::find(lowChance, distribution.rarity, &GachaLowChanceInfo::rarity);
  const auto hasLowChance = [&](VizaType tower) {
    return low != lowChance.end() && std::ranges::count(low->towers, tower) > 0;
  };
  const auto lowCount = static_cast<float>(std::ranges::count_if(towers, hasLowChance));
  const auto normalCount = static_cast<float>(towers.size()) - lowCount;
  const float weight = distribution.p;
  const float lowWeight = lowCount == 0      ? 0
                          : normalCount == 0 ? weight
                                             : weight * low->rate / (low->rate + 1);

  std::vector<GachaChance> chances;
  for (const VizaType tower : towers)
    chances.push_back(
        {.tower = tower,
         .probability = hasLowChance(tower) ? lowWeight / lowCount : (weight - lowWeight) / normalCount,
         .amount = distribution.amount});
  std::ranges::stable_sort(chances, {}, &GachaChance::probability);
  return chances;
}

}  // namespace

std::vector<GachaChance> GetChances(const ConstantsGeneral& general,
                                    const std::vector<RarityDistribution>& distributions,
                                    const std::vector<GachaLowChanceInfo>& lowChance,
                                    const std::vector<VizaType>& chanceUpTowers) {
  float sum = 0;
  for (const RarityDistribution& distribution : distributions) sum += distribution.p;
  std::vector<GachaChance> chances;
  for (const RarityDistribution& distribution : std::views::reverse(distributions)) {
    if (!distribution.chanceUp) {
      std::ranges::copy(ChancesOfRarity(general, distribution, lowChance, chanceUpTowers),
                        std::back_inserter(chances));
      continue;
    }
    for (const VizaType tower : chanceUpTowers)
      chances.push_back({.tower = tower,
                         .probability = distribution.p / static_cast<float>(chanceUpTowers.size()),
                         .amount = distribution.amount,
                         .chanceUp = true});
  }
  for (GachaChance& chance : chances) chance.probability /= std::max(sum, 1.0f);
  return chances;
}

}  // namespace Viza::GachaRule
