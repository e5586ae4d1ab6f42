#include "rules/rewards/chest.h"

#include <gtest/gtest.h>

#include "fixtures/one_world.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_type.h"

namespace Viza {

TEST(Chest, CalculatesTheRangeOfEachCurrency) {
  using Range = std::array<int, 2>;
  const auto coin = CurrencyType::Coin;
  const auto diamond = CurrencyType::Diamond;
  const struct {
    std::vector<ChestCurrency> currencies;
    Range coins, diamonds;
  } kCases[] = {
      {{}, {100, 100}, {5, 5}},
      {{{coin, 20, 30}, {coin, 50, 10}}, {100, 150}, {5, 5}},
      {{{coin, 20, 30}, {coin, 40, 100}, {diamond, 10, 100}}, {140, 140}, {15, 15}},
  };
  for (const auto& [currencies, coins, diamonds] : kCases) {
    const Chest chest{.coin = 100, .diamond = 5, .currencies = currencies};
    EXPECT_EQ(chest.CoinRange(), coins);
    EXPECT_EQ(chest.DiamondRange(), diamonds);
  }
  EXPECT_TRUE(Chest{.coin = 100}.ContainsCoin());
  EXPECT_FALSE((Chest{.coin = 100, .currencies = {{coin, 1, 1}}}.ContainsDiamond()));
  EXPECT_TRUE((Chest{.coin = 100, .currencies = {{diamond, 1, 1}}}.ContainsDiamond()));
}

using ChestTypeHelperTest = OneWorld;

TEST_F(ChestTypeHelperTest, FindsChestsByIdOrName) {
  using ChestTypeHelper::GetChestType;
  for (const char* name : {"King's Death Chest", "kingsdeath", "KingsDeath"})
    EXPECT_EQ(GetChestType(name), ChestType::KingsDeath) << name;
  EXPECT_EQ(GetChestType("card"), ChestType::Card);
  EXPECT_EQ(GetChestType("Gold Chest"), ChestType::Gold);
  EXPECT_EQ(GetChestType("goldchest"), ChestType::Common);
  EXPECT_EQ(GetChestType(""), ChestType::Common);
}

TEST_F(ChestTypeHelperTest, MapsRewardsAndPictures) {
  EXPECT_EQ(ChestTypeHelper::GetChestType(RewardType::LegendChest), ChestType::QueensLegacy);
  EXPECT_EQ(ChestTypeHelper::GetChestType(RewardType::Coin), ChestType::Common);
  EXPECT_EQ(ChestTypeHelper::GetChestTypeForSeason(RewardType::Coin), ChestType::Gold);
  EXPECT_EQ(ChestTypeHelper::GetChestBoxType(ChestType::Class2), ChestBoxType::Ld1b);
  EXPECT_EQ(ChestTypeHelper::GetChestBoxType("Queen's Legacy"), ChestBoxType::LQueen);
  EXPECT_FALSE(ChestTypeHelper::IsChest(RewardType::KingTower));
  EXPECT_TRUE(ChestTypeHelper::IsChest(RewardType::SpecialChest));
}

}  // namespace Viza
