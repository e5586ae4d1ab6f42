#include "rules/rewards/gacha_rule.h"

#include <numeric>

#include "fixtures/one_world.h"
#include "rules/title_data_constants.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class GachaRuleTest : public OneWorld {
 protected:
  static float GetProbability(const std::vector<GachaRule::GachaChance>& chances, VizaType tower) {
    float share = 0;
    for (const auto& chance : chances)
      if (chance.tower == tower) share += chance.probability;
    return share;
  }
};

TEST_F(GachaRuleTest, OnlyWeightsAboveOneAreScaled) {
  struct {
    float common, rare, sum;
  } cases[] = {{0.9f, 0.1f, 1}, {45, 5, 1}, {0.25f, 0.25f, 0.5f}};
  for (const auto& [common, rare, sum] : cases) {
    const auto chances = GachaRule::GetChances(
        {}, {{.rarity = Rarity::Common, .p = common}, {.rarity = Rarity::Rare, .p = rare}}, {}, {});
    const float all =
        std::accumulate(chances.begin(), chances.end(), 0.0f,
                        [](float total, const auto& chance) { return total + chance.probability; });
    EXPECT_NEAR(all, sum, 1e-5f);
    EXPECT_EQ(RarityRule::GetRarity(chances.front().tower), Rarity::Rare)
        << "the last rarity should be listed first";
  }
}

TEST_F(GachaRuleTest, AppliesRaisedAndLoweredChances) {
  const std::vector<RarityDistribution> distributions = {
      {.rarity = Rarity::Legend, .p = 0.6f}, {.rarity = Rarity::Legend, .p = 0.4f, .chanceUp = true}};
  const std::vector<GachaLowChanceInfo> low = {
      {.rarity = Rarity::Legend, .towers = {VizaType::Joker}, .rate = 0.25f}};
  const auto chances = GachaRule::GetChances({}, distributions, low, {VizaType::Cross, VizaType::Ninja});
  EXPECT_FLOAT_EQ(GetProbability(chances, VizaType::Cross), 0.2f)
      << "a tower with a higher chance must not also share the normal one";
  EXPECT_FLOAT_EQ(GetProbability(chances, VizaType::Joker), 0.6f / 5);
}

TEST_F(GachaRuleTest, TowersWithRaisedChancesChangeDaily) {
  const GachaInfo gacha{.chanceUpType = GachaChanceUpType::Legendary};
  const std::vector<GachaChanceUpInfo> groups = {{.type = GachaChanceUpType::Legendary,
                                                  .startDate = "2023-11-14T06:00Z",
                                                  .groups = {{{VizaType::Cross}}, {{VizaType::Ninja}}}}};
  constexpr int kStart = 1'699'941'600;
  for (const auto& [seconds, tower] : {std::pair{0, VizaType::Cross},
                                       {86'399, VizaType::Cross},
                                       {86'400, VizaType::Ninja},
                                       {172'800, VizaType::Cross}})
    EXPECT_EQ(GachaRule::GetChanceUpTowers(gacha, groups, kStart + seconds), std::vector{tower}) << seconds;
  EXPECT_TRUE(GachaRule::GetChanceUpTowers({}, groups, kStart).empty());
}

}  // namespace
}  // namespace Viza
