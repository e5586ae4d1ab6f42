#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/rarity_rule.h"
#include "services/functions/server_functions_fixture.h"

namespace Viza {
namespace {

class ShopFunctions : public ServerFunctionsFixture {};

TEST_F(ShopFunctions, ChargesTheConfiguredPrices) {
  const Garage& garage = TitleData::instance().garage();
  const auto& [diamonds, coins] = garage.misc.coinShopCoins.front();
  GrantReward(RewardType::Diamond, diamonds + garage.quoriChestItems[1].priceAmount);
  EXPECT_EQ(Call("buyCoins", MakeParameters("diamonds", diamonds)).Get<int>("coin"), coins);
  EXPECT_EQ(Balance("CO"), coins);
  EXPECT_TRUE(TryCall("buyQuoriChest", R"({"quoriChestId":1})"));
  EXPECT_FALSE(reply.Get<std::vector<AddedTower>>("towers").empty());
  EXPECT_EQ(Balance("DI"), 0);
  GrantReward(RewardType::Diamond, 10'000);
  EXPECT_FALSE(TryCall("buyQuoriChest", R"({"quoriChestId":3})")) << "this chest opens at tier 13";

  const int twoChestsPrice = 2 * garage.misc.cardChestPerCoopTicket;
  GrantReward(RewardType::CoopTicket, twoChestsPrice + 10);
  EXPECT_FALSE(TryCall("buyQuoriChest", R"({"quoriChestId":0})"))
      << "card chests can only be bought with buyCardChest";
  EXPECT_TRUE(TryCall("buyCardChest", R"({"count":2})"));
  EXPECT_EQ(Read<InventoryTicket>("ticket").CoopReward, 10);
}

TEST_F(ShopFunctions, TenCardChestsEqualTenSinglePurchases) {
  const Garage& garage = TitleData::instance().garage();
  int coins = 0;
  for (int bought = 0; bought < 10; ++bought) coins += TrophyRule::GetCardChest(garage, 0, bought).chest.coin;
  GrantReward(RewardType::CoopTicket, 10 * garage.misc.cardChestPerCoopTicket);
  EXPECT_TRUE(TryCall("buyCardChest", R"({"count":10})"));
  EXPECT_EQ(reply.Get<int>("coin"), coins) << "the later chests should have another level";
}

TEST_F(ShopFunctions, GachaKeepsItsGuarantee) {
  GrantReward(RewardType::Diamond, 5 * TitleData::instance().gacha().legendary.costs.back().cost.amount);
  for (int i = 0; i < 5; ++i) {
    ASSERT_TRUE(TryCall("openGacha", R"({"gachaChestType":"Legendary","amount":10,"diamond":1})"));
    const auto result = reply.Get<AddedResult>("addedResult");
    ASSERT_EQ(result.towers.size(), 10U) << "expected one tower per opening";
    EXPECT_TRUE(result.guaranteed);
    EXPECT_EQ(RarityRule::GetRarity(result.towers.back().towerType), Rarity::Legend);
  }
  EXPECT_EQ(Balance("DI"), 0);
}

TEST_F(ShopFunctions, AdvertisementsHaveDailyLimits) {
  const auto getDailyLimit = [](int product) {
    return TitleData::instance().garage().GetProduct(product)->LimitCount;
  };
  struct {
    const char *function, *parameters;
    int dailyLimit;
  } cases[] = {
      {"openGacha", R"({"gachaChestType":"Quorin","amount":1,"isAdWatched":true})", 1},
      {"openGacha", R"({"gachaChestType":"Platinum","amount":1,"isAdWatched":true})", 1},
      {"activeAdBuff", R"({"type":"BattleCoinBonus"})", 5},
      {"buyAdCoins", R"({"index":0})", 1},
      {"purchaseAdProduct", R"({"id":2})", getDailyLimit(2)},
      {"purchaseAdProduct", R"({"id":7})", getDailyLimit(7)},
  };
  for (const auto& [function, parameters, dailyLimit] : cases) {
    for (int day = 0; day < 2; ++day) {
      WaitForMidnight();
      for (int time = 0; time <= dailyLimit; ++time, Wait(1'800))
        EXPECT_EQ(TryCall(function, parameters), time < dailyLimit) << function << parameters << time;
    }
  }
}

TEST_F(ShopFunctions, ABuffStartsAgainOnlyAfterItsEnd) {
  const std::string buff = R"({"type":"BattleCoinBonus"})";
  EXPECT_TRUE(TryCall("activeAdBuff", buff));
  Wait(1'799);
  EXPECT_FALSE(TryCall("activeAdBuff", buff));
  EXPECT_EQ(WriteJsonText(*reply.Find("errorDetails")), R"({"errorCode":2})");
  Wait(1);
  EXPECT_TRUE(TryCall("activeAdBuff", buff));
}

}  // namespace
}  // namespace Viza
