#include <map>
#include <set>

#include "fixtures/games_needed_to_unlock.h"
#include "records/deals.h"
#include "records/player_history.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "services/functions/server_functions_fixture.h"

namespace Viza {
namespace {

constexpr int kHour = 3'600;
constexpr int kHalfDay = 12 * kHour;

class Deals : public ServerFunctionsFixture {
 protected:
  PlayerData_DailyDeal RequestDailyDeal(const std::string& function = "checkDailyDeal") {
    return Call(function).Get<PlayerData_DailyDeal>("dailyDeal");
  }
  bool Buy(const PlayerData_DailyDeal& deal, int index) {
    return TryCall("buyDailyDeal", MakeParameters("dailyDealId", index,
                                                  "\"updatedAt\":" + std::to_string(deal.updatedAt) + ","));
  }
};

TEST_F(Deals, DailyOffersAreValid) {
  for (int i = 0; i < 50; ++i, Wait(kHalfDay)) {
    const PlayerData_DailyDeal deal = RequestDailyDeal();
    ASSERT_EQ(deal.deals.size(), 6U);
    EXPECT_GT(deal.nextRefreshTimestamp, now);
    std::set<VizaType> towers;
    for (std::size_t index = 0; index < 6; ++index) {
      const CommonReward& offer = deal.deals[index];
      EXPECT_EQ(offer.id, static_cast<int>(index));
      EXPECT_GT(offer.amount, 0);
      EXPECT_EQ(offer.priceAmount > 0, index > 0) << NameOf(offer.type) << " " << offer.name;
      if (offer.type == RewardType::Viza) {
        EXPECT_EQ(RarityRule::GetRarity(offer.vizaType), offer.rarity);
        EXPECT_TRUE(towers.insert(offer.vizaType).second) << "the same tower must not be offered twice";
      }
      if (offer.type == RewardType::Chest) EXPECT_FALSE(offer.chest.towers.empty());
    }
  }
}

TEST_F(Deals, ChestPricesDoNotDependOnTrophies) {
  std::map<std::string, std::set<int>> prices;
  for (const int trophies : {0, 8'000}) {
    Write(PlayerDataKey::player, PlayerData_Player{.battle_trophy = trophies});
    for (int i = 0; i < 50; ++i, Wait(kHalfDay))
      for (const CommonReward& offer : RequestDailyDeal().deals)
        if (offer.type == RewardType::Chest) prices[offer.name].insert(offer.priceAmount);
  }
  ASSERT_EQ(prices.size(), 2U);
  for (const auto& [chest, amounts] : prices) EXPECT_EQ(amounts.size(), 1U) << chest;
}

TEST_F(Deals, AChestOnOfferCountsAsBoughtInTheShop) {
  SetMaxTrophies(8'000);
  GrantReward(RewardType::Diamond, 1'000'000);
  const auto findChestIndex = [](const PlayerData_DailyDeal& deal) {
    return std::ranges::find(deal.deals, RewardType::Chest, &CommonReward::type) - deal.deals.begin();
  };
  PlayerData_DailyDeal deal = RequestDailyDeal();
  for (; findChestIndex(deal) == 6; deal = RequestDailyDeal()) Wait(kHalfDay);
  EXPECT_TRUE(Buy(deal, static_cast<int>(findChestIndex(deal))));
  const auto progress = Read<PlayerGameProgress>("gameProgress");
  EXPECT_EQ(progress.GetProgressValue(ProgressType::OpenShopChest), 1);
  EXPECT_EQ(progress.GetProgressValue(ProgressType::OpenDiamondChest), 1);
}

TEST_F(Deals, OffersAreSoldOnceFromTheCurrentList) {
  const PlayerData_DailyDeal old = RequestDailyDeal();
  EXPECT_TRUE(Buy(old, 0));
  EXPECT_FALSE(Buy(old, 0));
  EXPECT_FALSE(Buy(old, 1)) << "the player has no money";
  GrantReward(RewardType::Coin, 1'000'000);
  GrantReward(RewardType::Diamond, 1'000'000);
  EXPECT_TRUE(Buy(old, 1));
  EXPECT_FALSE(Buy(old, 3)) << "this offer opens at tier 3";
  SetMaxTrophies(600);
  EXPECT_TRUE(Buy(old, 3));
  const PlayerData_DailyDeal renewed = RequestDailyDeal("renewDailyDeal");
  EXPECT_NE(renewed.updatedAt, old.updatedAt) << "the time should differ, even within the same second";
  EXPECT_FALSE(Buy(old, 2));
  EXPECT_TRUE(Buy(renewed, 0));
}

TEST_F(Deals, EarlyRenewalsCostMoreEachTimeAndEndForTheDay) {
  int coins = 99'999;
  GrantReward(RewardType::Coin, coins);
  for (const int price : TitleData::instance().garage().misc.coinForRefreshDailyDeal) {
    EXPECT_TRUE(TryCall("renewDailyDeal"));
    EXPECT_EQ(Balance("CO"), coins -= price);
  }
  GrantReward(RewardType::Coin, 99'999);
  EXPECT_FALSE(TryCall("renewDailyDeal"));
  Wait(kHalfDay);  // past midnight
  EXPECT_EQ(RequestDailyDeal().refreshCount, 0);
  EXPECT_EQ(RequestDailyDeal("renewDailyDeal").refreshCount, 1);
  Wait(kHalfDay);  // past noon
  EXPECT_EQ(RequestDailyDeal().refreshCount, 1);
}

TEST_F(Deals, AQuestMayAskForOneFreeRenewal) {
  const auto& quests = TitleData::instance().questBundle().mainQuests;
  PlayerQuestSaga saga;
  for (const MainQuest& quest : quests)
    if (quest.type != QuestType::RefreshDailyDeal) saga.completedMainQuest.push_back(quest.id);
  Write(PlayerDataKey::questSaga, saga);
  EXPECT_TRUE(TryCall("renewDailyDealByQuest"));
  EXPECT_EQ(reply.Get<PlayerData_DailyDeal>("dailyDeal").refreshCount, 0);
  EXPECT_FALSE(TryCall("renewDailyDealByQuest"));
}

TEST_F(Deals, ExtraAndSupportDealsPayOnce) {
  const auto offerExtraDealUntil = [this](std::int64_t end) {
    Write(".special_deal", PlayerData_SpecialDeal{.extraDeals = {{.extraId = "gold",
                                                                  .chestId = "gold",
                                                                  .priceType = PriceType::Diamond,
                                                                  .priceAmount = 50,
                                                                  .expiredAt = static_cast<int>(end)}}});
  };
  offerExtraDealUntil(now + 1);
  Write(".support_deal",
        PlayerData_SupportDeal{.activated = true, .rewards = {{.type = RewardType::Coin, .amount = 30}}});
  const std::string extra = R"({"id":2,"extraId":"gold"})";
  EXPECT_FALSE(TryCall("buyExtraDeal", extra)) << "the player has no diamonds";
  GrantReward(RewardType::Diamond, 100);
  for (const bool isPaid : {true, false}) {
    EXPECT_EQ(TryCall("buyExtraDeal", extra), isPaid);
    EXPECT_EQ(TryCall("earnSupportDeal"), isPaid);
  }
  EXPECT_EQ(Balance("DI"), 50);
  offerExtraDealUntil(now);
  EXPECT_FALSE(TryCall("buyExtraDeal", extra)) << "the offer has expired";
}

/// The shop's special offers. Some of them depend on the player's trophies.
struct SpecialDeals : Deals {
  PlayerData_SpecialDeal CheckSpecialDeal(int trophies) {
    Write(PlayerDataKey::player, PlayerData_Player{.battle_trophy = trophies, .max_battle_trophy = trophies});
    return Call("checkSpecialDeal").Get<PlayerData_SpecialDeal>("specialDeal");
  }
  static constexpr int kDay = 24 * kHour;
};

TEST_F(SpecialDeals, EachNewTierOffersOnePackage) {
  EXPECT_TRUE(CheckSpecialDeal(0).tierPackageDeals.empty()) << "there should be no packages for beginners";
  EXPECT_EQ(CheckSpecialDeal(600).tierPackageDeals.front().tier, 3);
  EXPECT_EQ(CheckSpecialDeal(1'000).tierPackageDeals.front().tier, 4)
      << "the newest package should come first";
  EXPECT_EQ(CheckSpecialDeal(600).tierPackageDeals.size(), 2U);
  EXPECT_EQ(CheckSpecialDeal(1'000).tierPackageDeals.size(), 2U);
  Wait(5 * kDay);
  const auto later = CheckSpecialDeal(1'000).tierPackageDeals;
  EXPECT_EQ(later.size(), 2U);
  EXPECT_LT(later.front().expiredAt, now);
}

TEST_F(SpecialDeals, OfferDiscountedChestsAtIntervals) {
  EXPECT_TRUE(CheckSpecialDeal(0).extraDeals.empty());
  std::map<PriceType, int> prices;
  for (int i = 0; i < 2; ++i, Wait(4 * kDay)) {
    const ExtraDeal deal = CheckSpecialDeal(300).extraDeals.at(0);
    prices[deal.priceType] = deal.priceAmount;
    Wait(2 * kDay);
    EXPECT_EQ(CheckSpecialDeal(300).extraDeals.at(0).expiredAt, deal.expiredAt)
        << "there should be a pause before the next offer";
  }
  EXPECT_GT(prices[PriceType::Coin], 0);
  EXPECT_GT(prices[PriceType::Diamond], 0);
}

TEST_F(SpecialDeals, TheStarterPackRequiresEnoughGames) {
  AddProgress(ProgressType::GamePlayed, GamesNeededToUnlock(SealedContentsTypes::StarterPack) - 1);
  EXPECT_TRUE(CheckSpecialDeal(0).oncePackageDeals.empty());
  AddProgress(ProgressType::GamePlayed, 1);
  const int end = CheckSpecialDeal(0).oncePackageDeals.at(0).expiredAt;
  Wait(30 * kDay);
  EXPECT_EQ(CheckSpecialDeal(0).oncePackageDeals.at(0).expiredAt, end)
      << "the pack should only be offered once";
}

TEST_F(SpecialDeals, ManyDefeatsUnlockASupportDealOnce) {
  const auto isOffered = [&] { return Call("checkSupportDeal").Get<bool>("updated"); };
  const auto play = [&](int count, BattleOutcome outcome) {
    auto games = Read<std::vector<PlayerData_History>>("history");
    for (; count > 0; --count) games.push_back({.outcome = outcome, .endedAt = static_cast<int>(now)});
    Write(PlayerDataKey::history, games);
  };
  const auto lose = [&](int count) { play(count, BattleOutcome::Lost); };
  lose(9);
  play(9, BattleOutcome::Void);
  play(9, BattleOutcome::Draw);
  EXPECT_FALSE(isOffered());
  lose(1);
  EXPECT_TRUE(isOffered());
  EXPECT_FALSE(isOffered());
  EXPECT_TRUE(TryCall("earnSupportDeal"));
  EXPECT_FALSE(TryCall("earnSupportDeal"));
  EXPECT_FALSE(isOffered());
  Wait(1);
  lose(10);
  EXPECT_TRUE(isOffered());
}

TEST_F(SpecialDeals, HotDealsRequireALegendaryTower) {
  const auto packages = [&] {
    return Call("updateHotDeal").Get<PlayerData_HotDeal>("hotDeal").upgradePackages;
  };
  EXPECT_TRUE(packages().empty());
  Wait(2 * kDay);
  EXPECT_TRUE(packages().empty()) << "the player has no legendary tower yet";
  auto towers = Read<std::vector<InventoryViza>>("dices");
  towers.push_back({{VizaType::SolarWind, 1}, 1});
  Write(PlayerDataKey::dices, towers);
  const auto packagesBefore = packages();
  ASSERT_FALSE(packagesBefore.empty());
  for (const HotDealUpgradePackage& package : packagesBefore) EXPECT_GT(package.amount, 0);
  Wait(kHour);
  EXPECT_EQ(packages().front().expiredAt, packagesBefore.front().expiredAt);
}

TEST_F(Deals, FreeDiamondsComeFiveTimesADay) {
  WaitForMidnight();
  auto deal = Call("checkFreeDiamondDeal").Get<PlayerData_FreeDiamondDeal>("freeDiamondDeal");
  const auto earn = [&](int updatedAt) {
    return TryCall("earnFreeDiamondDeal", R"({"updatedAt":")" + std::to_string(updatedAt) + R"("})");
  };
  for (int left = 4; left >= 0; --left, Wait(kHour)) {
    ASSERT_TRUE(earn(deal.updatedAt)) << GetErrorDetails();
    const int before =
        std::exchange(deal, reply.Get<PlayerData_FreeDiamondDeal>("freeDiamondDeal")).updatedAt;
    EXPECT_FALSE(earn(before)) << "this reward has already been claimed";
    EXPECT_FALSE(earn(deal.updatedAt)) << "the next reward isn't available yet";
    EXPECT_EQ(deal.remaining, left);
    EXPECT_EQ(deal.activeAt == deal.nextTimestamp, left == 0)
        << "the deal should be hidden after the last reward";
  }
  EXPECT_EQ(Balance("DI"), 50);
  WaitForMidnight();
  EXPECT_TRUE(earn(deal.updatedAt)) << "an advertisement that began yesterday should count too";
}

TEST_F(Deals, EmoticonsAreSoldOnceUntilAllAreOwned) {
  GrantReward(RewardType::Diamond, 100 * 200);
  std::set<Emoticon::Types> owned;
  for (int day = 0; day < 11; ++day, Wait(2 * kHalfDay)) {
    const auto deal = Call("checkEmoticonDeal").Get<PlayerData_EmoticonDeal>("emoticon_deal");
    EXPECT_FALSE(deal.NeedRefresh());
    for (const Emoticon::Types kind : deal.deals) {
      const std::string parameters = R"({"emoticonType":")" + std::string(NameOf(kind)) + R"("})";
      EXPECT_EQ(TryCall("buyEmoticon", parameters), owned.insert(kind).second) << NameOf(kind);
      EXPECT_FALSE(TryCall("buyEmoticon", parameters));
    }
    for (const auto& [kind, name] : kValues<Emoticon::Types>)
      if (std::ranges::count(deal.deals, kind) == 0)
        EXPECT_FALSE(TryCall("buyEmoticon", R"({"emoticonType":")" + std::string(name) + R"("})")) << name;
  }
  EXPECT_EQ(owned.size(),
            kValues<Emoticon::Types>.size() - Emoticon::Builtin.size() - Emoticon::NonSales.size());
  EXPECT_EQ(Balance("DI"), (100 - static_cast<int>(owned.size())) * 200);
}

}  // namespace
}  // namespace Viza
