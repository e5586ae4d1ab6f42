/*
 * Checks the lobby's buffs, advertisement products, notices, season packages and quest counters
 * against a fixed time. Most tests first load a piece of title data as JSON, then change the
 * signed-in player's records and ask whether something is offered or counted. Times are written
 * relative to kNow, so limits such as half an hour or a day can be hit exactly.
 */
#include "fixtures/signed_in_player.h"
#include "player/changes/player_cache.h"
#include "player/player_data_helper.h"
#include "player/player_data_ready.h"
#include "player/player_progress.h"
#include "records/quests/quest_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"

namespace Viza {

/// A signed-in player. The time is kNow, which is 22:13:20 UTC.
class LobbyRecords : public SignedInPlayer {
 protected:
  static constexpr int kNow = 1'700'000'000;
  static constexpr int kYesterday = kNow - 86'400;
  // Loading one element must leave those loaded earlier in place: the season package test needs
  // the garage and the season together.
  void ApplyTitleData(const char* element, const char* text) {
    TitleData::instance().Deserialize({{element, text}});
  }
};

TEST_F(LobbyRecords, ABuffLastsHalfAnHourAndIsAvailableFiveTimesADay) {
  // After 600 seconds the buff still runs and can't be started again; at exactly 1800 it has
  // ended. The fifth activation uses up the day, but a count of 5 from yesterday no longer blocks
  // it.
  const struct {
    int activatedAt, count;
    bool isOngoing, isAvailable;
  } cases[] = {{kNow - 600, 1, true, false},
               {kNow - 1800, 4, false, true},
               {kNow - 1800, 5, false, false},
               {kYesterday, 5, false, true}};
  for (const auto& [activatedAt, count, isOngoing, isAvailable] : cases) {
    const AdvertisementBuff buff{.LastActivateTimestamp = activatedAt, .ActivateCount = count};
    EXPECT_EQ(buff.Ongoing(false), isOngoing) << activatedAt;
    EXPECT_EQ(buff.Available(false), isAvailable) << activatedAt;
    EXPECT_TRUE(buff.Ongoing(true) && !buff.Available(true))
        << "with a pass, the buff should always be active";
  }
}

TEST_F(LobbyRecords, AdvertisementProductsResetDaily) {
  ApplyTitleData("garage", R"({"adProducts": [{"Id": 1, "LimitCount": 1}, {"Id": 2, "LimitCount": 1}]})");
  PlayerData_InAppAd ads;
  EXPECT_TRUE(ads.ExistRemainedAdProduct());
  ads.GetAdProductPurchaseInfo(1).Purchased();
  EXPECT_TRUE(ads.ExistRemainedAdProduct()) << "the other product is still available";
  ads.GetAdProductPurchaseInfo(2).Purchased();
  EXPECT_FALSE(ads.ExistRemainedAdProduct());
  // Moving the purchase to the day before frees product 1 again, while product 2 remains used up.
  ads.GetAdProductPurchaseInfo(1).PurchasedTimestamp = kYesterday;
  EXPECT_TRUE(ads.ExistRemainedAdProduct());
}

TEST_F(LobbyRecords, ANoticeIsShownUntilItWasRead) {
  ApplyTitleData("notice",
                 R"({"imageNotice": {"cloudSprite": "party", "activatedAt": 1699999990, "duration": 60}})");
  // Ended one second ago. HasNotice doesn't just answer, it also removes such entries from the
  // list.
  player.notice.readNotices = {{.name = "old", .endTimestamp = kNow - 1}};
  EXPECT_TRUE(player.notice.HasNotice());
  EXPECT_TRUE(player.notice.readNotices.empty()) << "a notice that has ended should be removed";
  player.notice.Read(TitleData::instance().notice().imageNotice);
  player.notice.Read(TitleData::instance().notice().imageNotice);
  EXPECT_FALSE(player.notice.HasNotice());
  EXPECT_EQ(player.notice.readNotices.size(), 1u);
  // Asserted rather than expected, because the next line would read past the end if there were
  // fewer batches.
  ASSERT_EQ(savedBatches.size(), 3u);
  EXPECT_EQ(savedBatches[2]["notice"], WriteJson(player.notice));
}

TEST_F(LobbyRecords, TheNextSeasonPackageIsOfferedWhileTheSeasonRuns) {
  ApplyTitleData(
      "garage", R"({"misc": {"seasonPackage": true}, "seasonPackages": [{"shopId": "a"}, {"shopId": "b"}]})");
  // The season began 1000 seconds before kNow and its tier takes a day, so it is still running.
  ApplyTitleData("season", R"({"startTimestamp": 1699999000, "tiers": [{"takeUnlockSeconds": 86400}]})");
  // Package a has been bought and b hasn't, so b is the one to offer.
  player.purchase.limited = {{"a", 1}, {"b", 0}};
  player.gameProgress.Set(ProgressType::GamePlayed, 1000);
  const GarageSeasonPackage* package = nullptr;
  EXPECT_FALSE(PlayerDataHelper::IsSeasonPackageAvailable(package));
  // Until the player's data is ready nothing is offered, even though the other conditions are met.
  isPlayerDataReady = true;
  EXPECT_TRUE(PlayerDataHelper::IsSeasonPackageAvailable(package));
  ASSERT_NE(package, nullptr);
  EXPECT_EQ(package->shopId, "b");
  // With both bought, the call must also reset the pointer, which still refers to b from the call
  // before.
  player.purchase.limited[1].count = 1;
  EXPECT_FALSE(PlayerDataHelper::IsSeasonPackageAvailable(package));
  EXPECT_EQ(package, nullptr);
}

TEST_F(LobbyRecords, OnlyTheCurrentQuestCountsTowersPutIntoTheDeck) {
  PlayerCache& cache = PlayerCache::instance();
  // No quest is loaded yet, so this must not count. If it did, the progress below would be 2
  // instead of 1. Wins aren't counted either, since the current quest is of another type.
  cache.AddClientQuestCacheValue(QuestType::EquipNormalTower, 1);
  ApplyTitleData("questBundle",
                 R"({"mainQuests": [{"id": 1, "type": "EquipNormalTower", "targetValue": 2}]})");
  cache.AddClientQuestCacheValue(QuestType::EquipNormalTower, 1);
  cache.AddClientQuestCacheValue(QuestType::WinCount, 1);
  EXPECT_EQ(QuestHelper::GetMainQuestProgress(*QuestHelper::GetCurrentMainQuest()), 1);
  EXPECT_EQ(cache.GetClientQuestCacheValue(QuestType::WinCount), 0);
}

}  // namespace Viza
