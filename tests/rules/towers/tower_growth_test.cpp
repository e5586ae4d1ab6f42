#include <gtest/gtest.h>

#include <limits>

#include "rules/title_data_constants.h"
#include "rules/towers/king_tower_rule.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"

namespace Viza {

TEST(RarityRule, CalculatesUpgradeCosts) {
  const struct {
    Rarity rarity;
    int classLevel, coins, cards, critical, spentCards, shownLevel;
  } kCases[] = {
      {Rarity::Common, 0, 0, 0, 0, 0, 0},
      {Rarity::Common, 1, 5, 2, 1, 1, 1},
      {Rarity::Common, 14, 400000, 50000, 5, 35587, 14},
      {Rarity::Common, 15, 0, 0, 0, 85587, 15},
      {Rarity::Rare, 13, 0, 0, 0, 17587, 15},
      {Rarity::Legend, 1, 4000, 2, 4, 1, 7},
      {Rarity::Legend, 9, 0, 0, 0, 537, 15},
  };
  for (const auto& [rarity, classLevel, coins, cards, critical, spentCards, shownLevel] : kCases) {
    SCOPED_TRACE(std::string(NameOf(rarity)) + " " + std::to_string(classLevel));
    EXPECT_EQ(RarityRule::GetNextCostCoin(rarity, classLevel), coins);
    EXPECT_EQ(RarityRule::GetNextCostViza(rarity, classLevel), cards);
    EXPECT_EQ(RarityRule::GetNextCriticalDamage(rarity, classLevel), critical);
    EXPECT_EQ(RarityRule::GetSpentCostViza(rarity, classLevel), spentCards);
    EXPECT_EQ(RarityRule::GetVizaLevel(rarity, classLevel), shownLevel);
  }
  EXPECT_EQ(RarityRule::GetSpentCostCoin(Rarity::Common, 3), 25);
  EXPECT_EQ(RarityRule::GetCriticalDamage(Rarity::Epic, 3), 6);
  EXPECT_EQ(RarityRule::GetCriticalDamage(Rarity::Epic, 99), 40);
  EXPECT_EQ(RarityRule::GetVizaLevel(Rarity::Legend, std::numeric_limits<int>::max()), 15)
      << "another player's message can contain any level";
}

TEST(RarityRule, CalculatesQuickUpgradesOnlyIfPossible) {
  EXPECT_EQ(RarityRule::GetQuickCostCoin(Rarity::Common, 13, 2), 600000);
  EXPECT_EQ(RarityRule::GetQuickCostCoin(Rarity::Common, 14, 2), 0);
  EXPECT_EQ(RarityRule::GetQuickCostCoin(Rarity::Common, 0, 2), 0);
  EXPECT_EQ(RarityRule::GetQuickCostCoin(Rarity::Common, 3, 0), 0);
  EXPECT_EQ(RarityRule::GetQuickCriticalDamage(Rarity::Legend, 7, 2), 10);
}

TEST(RarityRule, LimitsUpgradesByCardsAndCoins) {
  EXPECT_FALSE(RarityRule::IsUpgradable(Rarity::Common, 1, 2));
  EXPECT_TRUE(RarityRule::IsUpgradable(Rarity::Common, 1, 3));
  EXPECT_FALSE(RarityRule::IsUpgradable(Rarity::Common, 0, 1000));
  EXPECT_FALSE(RarityRule::IsUpgradable(Rarity::Common, 15, 1000000));
  EXPECT_EQ(RarityRule::GetUpgradableLevel(Rarity::Common, 1, 7, 1000), 2);
  EXPECT_EQ(RarityRule::GetUpgradableLevel(Rarity::Common, 1, 7, 24), 1);
  EXPECT_EQ(RarityRule::GetUpgradableLevel(Rarity::Common, 1, 7, 4), 0);
  EXPECT_EQ(RarityRule::GetUpgradableLevel(Rarity::Common, 13, 1000000, 10000000), 2);
}

TEST(RarityRule, OpensTowersByTier) {
  const std::vector<ConstantsTierUnlock> unlocks{{5, {VizaType::Fire}},
                                                 {6, {VizaType::Arrow, VizaType::Web}}};
  EXPECT_FALSE(RarityRule::IsCardUnlocked(unlocks, VizaType::Fire, 4));
  EXPECT_TRUE(RarityRule::IsCardUnlocked(unlocks, VizaType::Fire, 5));
  EXPECT_TRUE(RarityRule::IsCardUnlocked(unlocks, VizaType::Wind, 1));
  EXPECT_TRUE(RarityRule::IsCardUnlocked({}, VizaType::Fire, 1));
  EXPECT_EQ(RarityRule::GetTierUnlock(unlocks, VizaType::Web), 6);
  EXPECT_EQ(RarityRule::GetTierUnlock(unlocks, VizaType::Wind), 0);
  EXPECT_EQ(RarityRule::GetCardsUnlock(unlocks, 5), std::vector{VizaType::Fire});
  EXPECT_TRUE(RarityRule::GetCardsUnlock(unlocks, 7).empty());
}

TEST(RarityRule, ListsTheTowersOfARarity) {
  using enum VizaType;
  std::vector<VizaType> rare = RarityRule::GetAllRarityCards({}, Rarity::Rare);
  EXPECT_TRUE(std::ranges::includes(rare, std::vector{Arrow, Lucky, Power, Soul, Trap}));
  for (const VizaType other : {None, Fire, Joker, UnknownRare}) EXPECT_FALSE(std::ranges::count(rare, other));

  const ConstantsGeneral general{.exts = {Lucky}, .nts = {Power}};
  std::erase_if(rare, [](VizaType type) { return type == Lucky || type == Power || type == Soul; });
  EXPECT_EQ(RarityRule::GetAllRarityCards(general, Rarity::Rare, std::vector{Soul}), rare);
}

TEST(KingTowerRule, CalculatesUpgradeCosts) {
  const Rarity rarity = KingTowerRule::GetRarity(KingTowerType::Soul);
  EXPECT_FALSE(KingTowerRule::IsUpgradable(rarity, 1, 5));
  EXPECT_TRUE(KingTowerRule::IsUpgradable(rarity, 1, 6));
  EXPECT_EQ(KingTowerRule::GetNextCostCoin(rarity, 1), 10);
  EXPECT_EQ(KingTowerRule::GetNextCostTowerFraction(rarity, 1), 5);
  EXPECT_EQ(KingTowerRule::GetSpentCostTowerFraction(rarity, 10), 3886);
  for (const int classLevel : {0, 10}) {
    EXPECT_EQ(KingTowerRule::GetNextCostCoin(rarity, classLevel), 0);
    EXPECT_EQ(KingTowerRule::GetNextCostTowerFraction(rarity, classLevel), 0);
    EXPECT_FALSE(KingTowerRule::IsUpgradable(rarity, classLevel, 1000000));
  }
  EXPECT_EQ(KingTowerRule::GetKingLevel(Rarity::Legend, 4), 10);
  EXPECT_EQ(KingTowerRule::GetKingLevel(Rarity::Legend, 0), 0);
}

}  // namespace Viza
