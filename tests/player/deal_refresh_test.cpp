#include "engine/format.h"
#include "fixtures/signed_in_player.h"

namespace Viza {

/// An account whose offers are all up to date.
class DealRefresh : public SignedInPlayer {
 protected:
  static constexpr int kNow = 1'700'000'000;

  DealRefresh() {
    records["daily_deal"] = Deal(6, kNow + 60);
    records["free_diamond_deal"] = R"({"nextTimestamp": 1800000000})";
    records["hot_deal"] = "{}";
    records["legend_deal"] = Deal(3, kNow + 60);
    records["emoticon_deal"] = Emoticons("girl_1", kNow + 60);
    player.specialDeal = {.updatedAt = kNow, .lastTier = 1};
  }
  static std::string Deal(int offers, int next, int updatedAt = 0) {
    std::string list = "{}";
    while (--offers > 0) list += ",{}";
    return Format(R"({"updatedAt":{0},"nextRefreshTimestamp":{1},"deals":[{2}]})", updatedAt, next, list);
  }
  static std::string Emoticons(const char* first, int next) {
    return Format(R"({"nextRefreshTimestamp":{0},"deals":["{1}","girl_2","girl_3"]})", next, first);
  }
  std::vector<std::string> ReadAccountAndGetCalls() {
    calledFunctions.clear();
    EXPECT_TRUE(LoadAccount());
    return calledFunctions;
  }
  using FunctionNames = std::vector<std::string>;
};

TEST_F(DealRefresh, RequestsIncompleteAndExpiredDeals) {
  EXPECT_EQ(ReadAccountAndGetCalls(), FunctionNames());
  const struct {
    const char *key, *function;
    std::string text;
  } cases[] = {
      {"daily_deal", "checkDailyDeal", Deal(5, kNow + 60)},
      {"daily_deal", "checkDailyDeal", Deal(6, kNow - 1)},
      {"daily_deal", nullptr, Deal(6, 0)},
      {"free_diamond_deal", "checkFreeDiamondDeal", R"({"nextTimestamp": 1600000000})"},
      {"legend_deal", "checkLegendDeal", Deal(2, kNow + 60)},
      {"legend_deal", "checkLegendDeal", Deal(3, kNow - 1)},
      {"emoticon_deal", "checkEmoticonDeal", Emoticons("emo_1", kNow + 60)},
      {"emoticon_deal", "checkEmoticonDeal", Emoticons("girl_1", kNow - 1)},
  };
  for (const auto& [key, function, text] : cases) {
    const std::string fresh = std::exchange(records[key], text);
    EXPECT_EQ(ReadAccountAndGetCalls(), function ? FunctionNames{function} : FunctionNames())
        << key << " " << text;
    records[key] = fresh;
  }
}

TEST_F(DealRefresh, RequestsSpecialDealsForANewTierOrWhenOld) {
  const FunctionNames asked{"checkSpecialDeal"};
  player.specialDeal->updatedAt = kNow - 599;
  EXPECT_EQ(ReadAccountAndGetCalls(), FunctionNames());
  player.specialDeal->updatedAt = kNow - 601;
  EXPECT_EQ(ReadAccountAndGetCalls(), asked);
  player.specialDeal = {.updatedAt = kNow, .lastTier = 5};
  EXPECT_EQ(ReadAccountAndGetCalls(), asked);
  player.specialDeal->tierPackageDeals = {{.expiredAt = kNow + 60}};
  EXPECT_EQ(ReadAccountAndGetCalls(), FunctionNames())
      << "the player can still buy the package of the old tier";
}

TEST_F(DealRefresh, RequestsAllDealsIfTheAccountHasNone) {
  records = {{"player", "{}"}};
  player.specialDeal.reset();
  EXPECT_EQ(ReadAccountAndGetCalls(),
            (FunctionNames{"checkDailyDeal", "checkFreeDiamondDeal", "updateHotDeal", "checkLegendDeal",
                           "checkSpecialDeal", "checkEmoticonDeal"}));
}

TEST_F(DealRefresh, DoesNotReplaceDealsWithOlderOnes) {
  player.dailyDeal = {.updatedAt = 200, .refreshCount = 9};
  records["daily_deal"] = Deal(6, kNow + 60, 100);
  LoadAccount();
  EXPECT_EQ(player.dailyDeal->refreshCount, 9);
  records["daily_deal"] = Deal(6, kNow + 60, 200);
  LoadAccount();
  EXPECT_EQ(player.dailyDeal->refreshCount, 0);
}

}  // namespace Viza
