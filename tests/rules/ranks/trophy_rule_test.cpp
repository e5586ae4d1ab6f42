#include "rules/ranks/trophy_rule.h"

#include <gtest/gtest.h>

#include <limits>

#include "rules/ranks/leaderboard.h"
#include "rules/rewards/garage.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"

namespace Viza {

constexpr int kMaxInt = std::numeric_limits<int>::max();

TEST(TrophyRule, TurnsTrophiesIntoTiers) {
  const std::pair<int, int> kTiers[] = {{-10, 1},   {0, 1},     {299, 1},    {300, 2},
                                        {7999, 17}, {8000, 18}, {kMaxInt, 1}};
  for (const auto& [trophy, tier] : kTiers) EXPECT_EQ(TrophyRule::GetTier(trophy), tier) << trophy;
  EXPECT_EQ(TrophyRule::GetBaseTrophy(0), 0);
  EXPECT_EQ(TrophyRule::GetBaseTrophy(2), 300);
  EXPECT_EQ(TrophyRule::GetBaseTrophy(18), 8000);
  EXPECT_EQ(TrophyRule::GetNextTrophy(1), 300);
  EXPECT_EQ(TrophyRule::GetNextTrophy(17), 8000);
  EXPECT_EQ(TrophyRule::GetNextTrophy(18), 8000);
  EXPECT_TRUE(TrophyRule::IsTier(300));
  EXPECT_FALSE(TrophyRule::IsTier(301));
}

TEST(TrophyRule, InterpolatesARangeByTier) {
  EXPECT_EQ(TrophyRule::RevaluateRange({10, 100}, 0), 10);
  EXPECT_EQ(TrophyRule::RevaluateRange({10, 100}, 2600), 52);
  EXPECT_EQ(TrophyRule::RevaluateRange({10, 100}, 8000), 100);
  EXPECT_EQ(TrophyRule::RevaluateRange({10}, 8000), 0);
}

TEST(QuorinChestRule, GrowsWithTheChestsBought) {
  const std::pair<int, int> kLevels[] = {{0, 1}, {1, 1}, {2, 2}, {9, 3}, {49999, 14}, {50000, 15}};
  for (const auto& [count, level] : kLevels) EXPECT_EQ(QuorinChestRule::GetChestLevel(count), level) << count;
  EXPECT_EQ(QuorinChestRule::GetChestBuyCount(-3), 0);
  EXPECT_EQ(QuorinChestRule::GetChestBuyCount(1), 2);
  EXPECT_EQ(QuorinChestRule::GetChestBuyCount(99), kMaxInt);
}

/// Returns a garage with two chests. The contents of the card chest depend on its level, those of the gold
/// chest on the player's tier.
Garage ExampleGarage() {
  Garage garage;
  garage.chestItems = {
      {.id = "card",
       .name = "Card Chest",
       .coinRange = {1, 2},
       .lvCoins = {10, 20, 30},
       .towers = {{.rarity = Rarity::Epic,
                   .lvKinds = {1, 2},
                   .lvAmounts = {5, 6},
                   .lvChances = {0.5f, 1.0f},
                   .towerTypes = {VizaType::Medic}}}},
      {.id = "gold",
       .name = "Gold Chest",
       .coinRange = {100, 1800},
       .kingTowers = {{.rarity = Rarity::Common, .kind = 1, .amountRange = {0, 34}, .chance = 0.25f}}}};
  garage.misc.cardChestPerCoopTicket = 30;
  return garage;
}

TEST(TrophyRule, FillsTheCardChestByItsLevel) {
  const struct {
    int bought, coin, kind, amount;
    float chance;
  } kCases[] = {{0, 10, 1, 5, 0.5f}, {2, 20, 2, 6, 1.0f}, {50000, 30, 2, 6, 1.0f}};
  for (const auto& [bought, coin, kind, amount, chance] : kCases) {
    const QuoriChest offer = TrophyRule::GetCardChest(ExampleGarage(), 8000, bought);
    EXPECT_EQ(offer.name, "Card Chest");
    EXPECT_EQ(offer.price, PriceType::CoopTicket);
    EXPECT_EQ(offer.priceAmount, 30);
    EXPECT_EQ(offer.chest.id, "card");
    EXPECT_EQ(offer.chest.coin, coin);
    ASSERT_EQ(offer.chest.towers.size(), 1U);
    const ChestViza& tower = offer.chest.towers.front();
    EXPECT_EQ(tower.rarity, Rarity::Epic);
    EXPECT_EQ(tower.kind, kind);
    EXPECT_EQ(tower.amount, amount);
    EXPECT_EQ(tower.chance, chance);
    EXPECT_EQ(tower.vizaTypes, std::vector{VizaType::Medic});
  }
  // The offer has the id of the card chest even if the garage doesn't define that chest.
  EXPECT_EQ(TrophyRule::GetCardChest({}, 0, 0).chest.id, "card");
}

TEST(TrophyRule, OffersTheChestsThatExist) {
  Garage garage = ExampleGarage();
  garage.quoriChestItems = {{.chestId = "lost"},
                            {.chestId = "gold", .price = PriceType::Diamond, .priceAmount = 50},
                            {.chestId = "card"}};
  const auto offers = TrophyRule::GetQuoriChests(garage, 300, 50000);
  ASSERT_EQ(offers.size(), 2U);
  EXPECT_EQ(offers[0].id, 0);
  EXPECT_EQ(offers[0].name, "Gold Chest");
  EXPECT_EQ(offers[0].price, PriceType::Diamond);
  EXPECT_EQ(offers[0].priceAmount, 50);
  EXPECT_EQ(offers[0].chest.coin, 200);
  EXPECT_EQ(offers[0].chest.kingTowers.at(0).amount, 2);
  EXPECT_EQ(offers[1].id, 1);
  EXPECT_EQ(offers[1].chest.coin, 30);
  EXPECT_FALSE(TrophyRule::GetChest(garage, "lost", 300, 0));
  EXPECT_EQ(TrophyRule::GetChest(garage, ChestType::Gold, 300, 0)->coin, 200);
}

TEST(TrophyRule, BuildsTheTrophyRoad) {
  Garage garage = ExampleGarage();
  garage.trophyRewards = {
      {.trophy = 200, .type = RewardType::Tower, .towerType = VizaType::Arrow, .amount = 3},
      {.trophy = 100, .type = RewardType::Chest, .chestId = "gold", .amount = 1},
      {.trophy = 100, .type = RewardType::KingTower, .kingTowerType = KingTowerType::Iron, .amount = 2},
      {.trophy = 300, .type = RewardType::Chest, .chestId = "lost"}};
  const auto road = TrophyRule::GetTrophyRewards(garage, 0, 0);
  ASSERT_EQ(road.size(), 4U);
  EXPECT_EQ(road[0].name, "gold");
  EXPECT_EQ(road[0].chest.coin, 100);
  EXPECT_EQ(road[1].kingTowerType, KingTowerType::Iron);
  EXPECT_EQ(road[2].type, RewardType::Viza);
  EXPECT_EQ(road[2].vizaType, VizaType::Arrow);
  EXPECT_EQ(road[2].amount, 3);
  EXPECT_EQ(road[3].chest.id, "lost");
}

TEST(TrophyRule, FindsTheChestOfARank) {
  const Leaderboard leaderboard{.group = {{"gold", {{1, {{.chestId = "class9"}}}, {10, {}}}},
                                          {"default", {{5, {{.chestId = "class2"}}}}}}};
  EXPECT_EQ(TrophyRule::GetChestId(leaderboard, "gold-17", 1), "class9");
  EXPECT_EQ(TrophyRule::GetChestId(leaderboard, "gold-17", 2), "class1");
  EXPECT_EQ(TrophyRule::GetChestId(leaderboard, "silver", 2), "class2");
}

}  // namespace Viza
