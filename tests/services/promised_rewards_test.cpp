#include "engine/device/encoding.h"
#include "records/inbox.h"
#include "records/leaderboard_requests.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "services/functions/server_functions_fixture.h"

namespace Viza {
namespace {

/// One run of the server. All runs use the same data folder, as after a restart.
class ServerRun : public ServerFunctionsFixture {
 public:
  ServerRun(const TemporaryFolder& data, const ContentCopy& content)
      : ServerFunctionsFixture({.dataFolder = data.path,
                                .content = content.folder.path,
                                .seed = 1,
                                .logSink = MakeFailOnErrorSink()}) {}
  void TestBody() override {}

  void ReachRewardsWithoutClaiming() {
    const std::string id = SignIn("one").PlayFabId;
    Call("register", R"({"Language":"2"})");
    Write(PlayerDataKey::player, PlayerData_Player{.nickname = "one", .max_battle_trophy = 9'000});
    auto season = Read<PlayerData_Season>("season");
    season.Crowns = 1'000;
    season.EarnedFreeRewards = {0, 1, 2};
    Write(PlayerDataKey::season, season);
    EndGame(id, "GD" + TitleData::instance().dungeon().GetOngoingWeekly()->id + "_0", 900);
  }
  int ClaimFourthTierCards() {
    EXPECT_TRUE(TryCall("earnSeasonReward", MakeParameters("tierIndex", 3)));
    const auto cards = reply.Get<std::vector<AddedKingTower>>("kingTowers");
    return cards.empty() ? 0 : cards[0].amount;
  }
  int WaitWeeksAndGetPrize() {
    Wait(40 * 86'400);
    const GroupLeaderboardInfo::RequestParam request{"", "allocate", SignIn("one").PlayFabId};
    services.Handle({"/rooms/getleaderboard", ticket, PercentEncode(WriteJson(request))}, now);
    for (const Mail& mail : Read<Inbox>("inbox").unread)
      for (const MailReward& reward : mail.rewards)
        if (reward.type == RewardType::PlatinumTicket) return reward.amount;
    return 0;
  }
};

/// The operator updates the content and removes rewards that only the current season and week use. Players
/// must still get the rewards that they have earned.
TEST(PromisedRewards, AreGrantedAfterTheirRemovalFromTheContent) {
  const TemporaryFolder data;
  const ContentCopy content(ContentFolderForTestClock());
  const auto name = [&](const char* prizes) {
    content.Edit<Dungeon>(TitleDataKey::Dungeon, [=](Dungeon& dungeon) {
      for (Dungeon_WeeklyDungeon& each : dungeon.weeklyDungeons) each.rewardId = prizes;
    });
  };
  name("feast");
  content.Edit<Leaderboard>(TitleDataKey::Leaderboard, [](Leaderboard& prizes) {
    prizes.weekly.push_back({"feast",
                             {{100,
                               {{.type = RewardType::PlatinumTicket, .amount = 77},
                                {.type = RewardType::Chest, .amount = 1, .chestId = "carnival"}}}}});
  });
  content.Edit<Garage>(TitleDataKey::Garage, [](Garage& garage) {
    ChestItem& chest = garage.chestItems.emplace_back(garage.chestItems.front());
    chest.id = chest.name = "carnival";
  });
  ServerRun(data, content).ReachRewardsWithoutClaiming();

  name("WKLY001");
  content.Edit<Garage>(TitleDataKey::Garage, [](Garage& garage) { garage.chestItems.pop_back(); });
  content.Edit<Leaderboard>(TitleDataKey::Leaderboard, [](Leaderboard& prizes) { prizes.weekly.pop_back(); });
  int step = 0;
  content.Edit<Season>(TitleDataKey::Season,
                       [&](Season& season) { step = std::exchange(season.tiers[3].freeReward, 1004); });
  Shop shop;
  FillFromJson(shop, content.folder.Read("titledata/shop.json"));
  const auto reward = std::ranges::find(shop.kingTowerRewards, step, &KingTowerReward::id);
  ASSERT_NE(reward, shop.kingTowerRewards.end());
  const int cards = reward->amount;
  shop.kingTowerRewards.erase(reward);
  content.folder.Write("titledata/shop.json", WriteJson(shop));
  {
    const ServerRun unused(data, content);  // the rewards must survive more than one start
  }
  ServerRun later(data, content);
  EXPECT_EQ(TitleData::instance().shop().kingTowerRewards.size(), shop.kingTowerRewards.size() + 1);
  EXPECT_EQ(later.ClaimFourthTierCards(), cards);
  EXPECT_EQ(later.WaitWeeksAndGetPrize(), 77);
  EXPECT_TRUE(TrophyRule::GetChest(TitleData::instance().garage(), "carnival", 0, 0))
      << "a mail may still contain this chest";
}

}  // namespace
}  // namespace Viza
