#include "services/leaderboards/leaderboards.h"

#include "engine/device/encoding.h"
#include "records/inbox.h"
#include "records/leaderboard_rows.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/rewards/reward_type.h"
#include "services/functions/server_functions_fixture.h"

namespace Viza {
namespace {

PLAIN_CALL(TestWin, Functions::EmptyReply)
Functions::EmptyReply Handle(FunctionCall& call, const TestWin&) {
  DailyLeague(call.account.GetDatabase()).AddWin(call, call.now);
  return {};
}
REGISTER_SERVER_FUNCTION(TestWin)

struct TestWeekly {
  int wave = 0;
  SERVER_CALL(TestWeekly, Functions::EmptyReply, wave)
};
Functions::EmptyReply Handle(FunctionCall& call, const TestWeekly& request) {
  WeeklyDungeons::AddResult(call, TitleData::instance().dungeon().GetOngoingWeekly()->id, request.wave,
                            false);
  return {};
}
REGISTER_SERVER_FUNCTION(TestWeekly)

struct TestClanDungeon {
  int wave = 0;
  SERVER_CALL(TestClanDungeon, Functions::EmptyReply, wave)
};
Functions::EmptyReply Handle(FunctionCall& call, const TestClanDungeon& request) {
  ClanDungeons::AddResult(call, TitleData::instance().dungeon().GetOngoingClan()->id, request.wave, false);
  return {};
}
REGISTER_SERVER_FUNCTION(TestClanDungeon)

class LeaderboardsTest : public ServerFunctionsFixture {
 protected:
  explicit LeaderboardsTest(const std::filesystem::path& content = ContentFolderForTestClock())
      : ServerFunctionsFixture({.content = content, .seed = 1, .logSink = MakeFailOnErrorSink()}) {
    SignInOrCreatePlayer("one");
  }
  void SignInOrCreatePlayer(const std::string& name) {
    id = SignIn(name).PlayFabId;
    if (!Read<PlayerData_Player>("player").nickname.empty()) return;
    Call("register", R"({"Language":"2"})");
    Write(PlayerDataKey::player, PlayerData_Player{.nickname = name});
  }
  template <class Reply, class Request>
  Reply SendRequest(const std::string& path, const Request& request) {
    const auto reply = services.Handle({"/rooms" + path, ticket, PercentEncode(WriteJson(request))}, now);
    return ReadJson<Reply>(reply.body).value_or(Reply());
  }
  GroupLeaderboardInfo::Data EnterLeague() {
    return SendRequest<GroupLeaderboardInfo>("/getleaderboard",
                                             GroupLeaderboardInfo::RequestParam{"", "allocate", id})
        .data;
  }
  std::vector<GroupLeaderboardRow> GetLeagueRows(const std::string& group) {
    return SendRequest<GroupLeaderboardRank>("/getleaderboard",
                                             GroupLeaderboardInfo::RequestParam{group, "rank", id})
        .data;
  }
  std::vector<WeeklyDungeonLeaderboardRow> GetDungeonRows(const std::string& dungeonId) {
    const auto* dungeon = DungeonHelper::FindWeeklyOrClanDungeon(TitleData::instance().dungeon(), dungeonId);
    return SendRequest<WeeklyDungeonLeaderboardNet>(
               DungeonHelper::IsClan(dungeonId) ? "/leaderboard/getclan" : "/leaderboard/getweekly",
               WeeklyDungeonLeaderboardNet::RequestParam{id, StartDateKey(*dungeon)})
        .data;
  }
  int CountUnreadMails() { return static_cast<int>(Read<Inbox>("inbox").unread.size()); }

  std::string id;
};

TEST_F(LeaderboardsTest, PaysTheDailyLeaguePrizeOnce) {
  const auto league = EnterLeague();
  EXPECT_EQ(EnterLeague().group, league.group) << "the player should stay in the same league for the day";
  SignInOrCreatePlayer("two");
  EXPECT_EQ(EnterLeague().group, league.group);
  Call("testWin");
  SignInOrCreatePlayer("one");
  for (int win = 0; win < 30; ++win) Call("testWin");

  const auto rows = GetLeagueRows(league.group);
  EXPECT_EQ(rows.size(), 20U) << "rivals should fill the league";
  const auto own = std::ranges::find(rows, "true", &GroupLeaderboardRow::is_player);
  ASSERT_NE(own, rows.end());
  EXPECT_EQ(own->name, "one");
  EXPECT_EQ(own->point, 30);
  EXPECT_EQ(std::ranges::max(rows, {}, &GroupLeaderboardRow::point).point, 30);

  const int before = CountUnreadMails();
  WaitForMidnight();
  EXPECT_NE(EnterLeague().group, league.group);
  EXPECT_EQ(CountUnreadMails(), before + 1);
  EXPECT_EQ(Read<Inbox>("inbox").unread.back().rewards.at(0).amount,
            TitleData::instance().leaderboard().GetGroupReward("tr1", 1).at(0).amount * 3 / 2)
      << "the prize should be half as much again in the first league";
  EXPECT_EQ(Read<PlayerData_BattleArena>("battle_arena").prev_rank, 1);
  WaitForMidnight();
  EnterLeague();
  EXPECT_EQ(CountUnreadMails(), before + 1) << "there should be no prize without a win";
}

class BattlesInLeaderboards : public LeaderboardsTest, public testing::WithParamInterface<int> {};

/// Battles count for the week and the day in which they began, even if they end in the next week. "GBWF" is a
/// duel with a friend, which doesn't count for the league.
TEST_P(BattlesInLeaderboards, CountForThePeriodInWhichTheyBegan) {
  const Dungeon& dungeons = TitleData::instance().dungeon();
  const std::string& weekEnd = dungeons.GetOngoingWeekly()->endDate;
  Wait(TimeHelper::ToTimestamp(TimeHelper::ToDateTimeIso8601Format(weekEnd)) - 1'000 - now);
  const std::string group = EnterLeague().group;
  GrantReward(RewardType::Coin, 20'000);
  Call("createClan", R"({"emblemIndex":4,"name":"Owls"})");
  Write(PlayerDataKey::player, PlayerData_Player{.nickname = "one", .max_battle_trophy = 9'000});
  const std::string weekly = dungeons.GetOngoingWeekly()->id, clans = dungeons.GetOngoingClan()->id;
  Wait(GetParam());
  for (const std::string& game :
       {std::string("GB"), std::string("GBWF"), "GD" + weekly + "_0", "GD" + clans + "_0"})
    EndGame(id, game, 900);
  const auto league = GetLeagueRows(group);
  const auto own = std::ranges::find(league, "true", &GroupLeaderboardRow::is_player);
  ASSERT_NE(own, league.end());
  EXPECT_EQ(own->point, 1);
  TryCall("getLeaderboardLength",
          MakeParameters("id", TitleData::instance().season().number, R"("isbeginner":true,)"));
  EXPECT_TRUE(std::ranges::any_of(reply.Get<std::vector<LeaderboardPlayer>>("data"), &LeaderboardPlayer::me));
  for (const std::string& dungeon : {weekly, clans}) {
    const auto rows = GetDungeonRows(dungeon);
    ASSERT_EQ(rows.size(), 1u) << dungeon;
    EXPECT_EQ(rows[0].weekly_point, "12_12") << dungeon;
  }
}
// Seconds until the battles end. The week ends after 1,000 seconds.
INSTANTIATE_TEST_SUITE_P(AroundMidnight, BattlesInLeaderboards, testing::Values(990, 1'100));

TEST_F(LeaderboardsTest, CountsAGameThatBeginsJustAfterTheWeek) {
  Write(PlayerDataKey::player, PlayerData_Player{.nickname = "one", .max_battle_trophy = 9'000});
  const Dungeon_WeeklyDungeon weekly = *TitleData::instance().dungeon().GetOngoingWeekly();
  Wait(TimeHelper::ToTimestamp(TimeHelper::ToDateTimeIso8601Format(weekly.endDate)) + 900 - now);
  for (const int late : {200, 400}) {
    Wait(200);
    EndGame(id, "GD" + weekly.id + "_0", 900);
    const auto rows = GetDungeonRows(weekly.id);
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows[0].weekly_point, "12_12") << "ended " << late << " s late; the second game must not count";
  }
}

/// A player wins a duel after midnight, before their game has requested the new day's league. The win must
/// count for that league.
TEST_F(LeaderboardsTest, CountsAWinBeforeTheNewLeagueIsRequested) {
  EnterLeague();
  WaitForMidnight();
  Call("testWin");
  const auto rows = GetLeagueRows(EnterLeague().group);
  EXPECT_EQ(std::ranges::find(rows, "true", &GroupLeaderboardRow::is_player)->point, 1);
}

TEST_F(LeaderboardsTest, StoresTheRankAtTheEndOfTheDay) {
  for (const auto& [name, wins] : {std::pair("three", 20), {"one", 30}, {"two", 25}}) {
    SignInOrCreatePlayer(name);
    EnterLeague();
    for (int i = 0; i < wins; ++i) Call("testWin");
  }
  WaitForMidnight();
  const auto rank = [&](const std::string& name) {
    SignInOrCreatePlayer(name);
    EnterLeague();
    return Read<PlayerData_BattleArena>("battle_arena").prev_rank;
  };
  EXPECT_EQ(rank("three"), 3) << "the order of these calls must not change the ranks";
  EXPECT_EQ(rank("two"), 2);
  Wait(3 * 24 * 3'600);
  EXPECT_EQ(rank("two"), 2) << "a day without a win must not change the rank";
  EXPECT_EQ(rank("one"), 1);
}

TEST_F(LeaderboardsTest, RivalsGetNoPointsAtMidnight) {
  constexpr int kDay = 24 * 3600;
  WaitForMidnight();
  const std::string group = EnterLeague().group;
  const auto wins = [&] {
    int sum = 0;
    for (const GroupLeaderboardRow& row : GetLeagueRows(group)) sum += row.point;
    return sum;
  };
  Wait(static_cast<int>(kDay - 60 - now % kDay));
  const int winsBeforeMidnight = wins();
  EXPECT_GT(winsBeforeMidnight, 10);
  WaitForMidnight();
  EXPECT_LE(wins(), winsBeforeMidnight + 1) << "the rivals must not get points at midnight";
}

TEST_F(LeaderboardsTest, ReplacesALeagueWithAFutureDate) {
  constexpr int kDay = 24 * 3600;
  Wait(400 * kDay);
  EnterLeague();
  Wait(-400 * kDay);
  EnterLeague();
  EXPECT_LE(Read<PlayerData_Leaderboard>("leaderboard").GetEndTime(),
            TimeHelper::UtcNow() + std::chrono::days(1));
}

TEST_F(LeaderboardsTest, RanksTheWeeklyDungeonAndPaysAtItsEnd) {
  const Dungeon_WeeklyDungeon* dungeon = TitleData::instance().dungeon().GetOngoingWeekly();
  ASSERT_TRUE(dungeon);
  Call("testWeekly", MakeParameters("wave", 12));
  Call("testWeekly", MakeParameters("wave", 9));
  for (const char* partner : {"two", "three"}) {
    SignInOrCreatePlayer(partner);
    Call("testWeekly", MakeParameters("wave", 15));
  }
  const auto rows = GetDungeonRows(dungeon->id);
  std::string shown;
  for (const auto& row : rows)
    shown += Format("{0}. {1} {2}, ", row.position + 1, row.name, row.weekly_point);
  EXPECT_EQ(shown, "1. two 15_15, 1. three 15_15, 3. one 12_21, ") << "partners should have the same result";
  EXPECT_EQ(std::ranges::find(rows, "true", &GroupLeaderboardRow::is_player)->name, "three");

  EnterLeague();
  const int before = CountUnreadMails();
  Wait(8 * 24 * 3'600);
  SignInOrCreatePlayer("three");
  EnterLeague();
  EXPECT_EQ(CountUnreadMails(), before + 1);
}

/// Both clans reach the last wave. The Owls lose there twice, so they have more points.
TEST_F(LeaderboardsTest, RanksAClearedDungeonAboveDefeatsInItsLastWave) {
  const Dungeon& dungeons = TitleData::instance().dungeon();
  const Dungeon_WeeklyDungeon weekly = *dungeons.GetOngoingWeekly(), clans = *dungeons.GetOngoingClan();
  const auto play = [&](const std::string& name, const std::string& clan, int hitPoints, int games) {
    SignInOrCreatePlayer(name);
    GrantReward(RewardType::Coin, 20'000);
    Call("createClan", R"({"emblemIndex":4,"name":")" + clan + "\"}");
    Write(PlayerDataKey::player, PlayerData_Player{.nickname = name, .max_battle_trophy = 9'000});
    Write(PlayerDataKey::ticket, InventoryTicket{.dh = 2 * games});
    for (int game = 0; game < games; ++game)
      for (const Dungeon_WeeklyDungeon& dungeon : {weekly, clans})
        EndGame(id, "GD" + dungeon.id + "_0", 3'600, {{"wave", dungeon.finalWave}, {"winnerHP", hitPoints}});
  };
  play("one", "Owls", 0, 2);
  play("two", "Larks", 1, 1);

  const auto describeRanking = [&](const Dungeon_WeeklyDungeon& dungeon) {
    std::string text;
    for (const WeeklyDungeonLeaderboardRow& row : GetDungeonRows(dungeon.id)) {
      const auto result = LeaderboardRows::ReadWeeklyResult(row.weekly_point, dungeon.finalWave);
      text += Format("{0} {1} {2}{3}, ", row.clan_name, result.wave, result.points,
                     result.completed ? " cleared" : "");
    }
    return text;
  };
  EXPECT_EQ(describeRanking(weekly), "Larks 20 20 cleared, Owls 20 40, ");
  EXPECT_EQ(describeRanking(clans), "Larks 30 30 cleared, Owls 30 60, ");

  const int before = CountUnreadMails();
  Wait(8 * 24 * 3'600);
  SignInOrCreatePlayer("two");
  EnterLeague();
  const auto mails = Read<Inbox>("inbox").unread;
  ASSERT_EQ(std::ssize(mails), before + 2);
  const Leaderboard& prizes = TitleData::instance().leaderboard();
  EXPECT_EQ(mails[mails.size() - 2].rewards.at(0).amount,
            prizes.GetWeeklyReward(weekly.rewardId, 1).at(0).amount);
  EXPECT_EQ(mails.back().rewards.at(0).amount, prizes.GetWeeklyReward(clans.rewardId, 1).at(0).amount);
}

TEST_F(LeaderboardsTest, ShowsThePlayersOwnRankBelowTheTopHundred) {
  Call("testWeekly", MakeParameters("wave", 5));
  for (int i = 0; i < 105; ++i) {
    SignIn("better " + std::to_string(i));
    Call("testWeekly", MakeParameters("wave", 6 + i));
  }
  SignInOrCreatePlayer("one");
  const auto rows = GetDungeonRows(TitleData::instance().dungeon().GetOngoingWeekly()->id);
  ASSERT_EQ(rows.size(), 101U);
  EXPECT_EQ(rows.back().name, "one");
  EXPECT_EQ(rows.back().position, 105);
}

TEST_F(LeaderboardsTest, RanksClansAndPaysTheirMembers) {
  const Dungeon_WeeklyDungeon* dungeon = TitleData::instance().dungeon().GetOngoingClan();
  ASSERT_TRUE(dungeon);
  Call("testClanDungeon",
       MakeParameters("wave", 50));  // doesn't count, because the player isn't in a clan yet
  const auto found = [&](const std::string& name) {
    GrantReward(RewardType::Coin, 20'000);
    return Call("createClan", R"({"emblemIndex":4,"name":")" + name + "\"}")
        .Get<JsonObject>("result")
        .Get<EntityKey>("groupEntity");
  };
  const EntityKey owls = found("Owls");
  Call("testClanDungeon", MakeParameters("wave", 15));
  SignInOrCreatePlayer("two");
  Call("joinClan", R"({"groupKey":)" + WriteJson(owls) + "}");
  Call("testClanDungeon", MakeParameters("wave", 20));
  SignInOrCreatePlayer("three");
  const EntityKey larks = found("Larks");
  Call("testClanDungeon", MakeParameters("wave", 15));
  const auto requestRows = [&] { return GetDungeonRows(dungeon->id); };
  const auto rows = requestRows();
  ASSERT_EQ(rows.size(), 2U);
  EXPECT_EQ(rows[0].clan_name + " " + rows[0].weekly_point, "Owls 20_35");
  EXPECT_EQ(rows[1].clan_name + " " + rows[1].weekly_point, "Larks 15_15");
  EXPECT_EQ(rows[1].clan_id, larks.Id);
  EXPECT_EQ(rows[1].clan_emblem_index, 4);

  // After the week, players get the prize of the clan for which they have fought. They get it even if the
  // clan was deleted.
  Call("deleteClan", R"({"groupKey":)" + WriteJson(larks) + "}");
  SignInOrCreatePlayer("five");
  const EntityKey wrens = found("Wrens");
  Call("testClanDungeon", MakeParameters("wave", 1));
  Call("deleteClan", R"({"groupKey":)" + WriteJson(wrens) + "}");
  Call("joinClan", R"({"groupKey":)" + WriteJson(owls) + "}");
  Call("testClanDungeon", MakeParameters("wave", 1));
  EXPECT_EQ(requestRows().size(), 1U);
  Wait(8 * 24 * 3'600);
  const auto signInAndGetPrize = [&](const std::string& name) {
    SignInOrCreatePlayer(name);
    Call("joinClan", R"({"groupKey":)" + WriteJson(owls) + "}");  // joining after the week brings no prize
    const int before = CountUnreadMails();
    EnterLeague();
    const int sentMailCount = CountUnreadMails() - before;
    EnterLeague();
    EXPECT_EQ(CountUnreadMails(), before + sentMailCount) << "the prize should only be paid once";
    return sentMailCount == 1 ? Read<Inbox>("inbox").unread.back().rewards.at(0).amount : -sentMailCount;
  };
  const auto& prizes = TitleData::instance().leaderboard();
  EXPECT_EQ(signInAndGetPrize("one"), prizes.GetWeeklyReward(Leaderboard::CLAN_REWARD_ID, 1).at(0).amount);
  EXPECT_EQ(signInAndGetPrize("two"), prizes.GetWeeklyReward(Leaderboard::CLAN_REWARD_ID, 1).at(0).amount);
  EXPECT_EQ(signInAndGetPrize("three"), prizes.GetWeeklyReward(Leaderboard::CLAN_REWARD_ID, 2).at(0).amount);
  EXPECT_EQ(signInAndGetPrize("five"), prizes.GetWeeklyReward(Leaderboard::CLAN_REWARD_ID, 1).at(0).amount)
      << "this player has continued with the Owls";
  EXPECT_EQ(signInAndGetPrize("four"), 0);
}

/// The operator has chosen special prizes for the dungeons of each week.
class SpecialDungeonPrizes : public LeaderboardsTest {
 protected:
  SpecialDungeonPrizes() : LeaderboardsTest(Content()) {}
  static const std::filesystem::path& Content() {
    static const ContentCopy content(ContentFolderForTestClock());
    content.Edit<Leaderboard>(TitleDataKey::Leaderboard, [](Leaderboard& board) {
      board.weekly.push_back({"FEAST", {{1, {{.type = RewardType::Coin, .amount = 777}}}}});
    });
    content.Edit<Dungeon>(TitleDataKey::Dungeon, [](Dungeon& dungeon) {
      for (auto& week : dungeon.weeklyDungeons) week.rewardId = "FEAST";
      for (auto& week : dungeon.clanDungeons) week.rewardId = "FEAST";
    });
    return content.folder.path;
  }
};

TEST_F(SpecialDungeonPrizes, AreGrantedForBothKindsOfDungeons) {
  GrantReward(RewardType::Coin, 20'000);
  Call("createClan", R"({"emblemIndex":4,"name":"Owls"})");
  Call("testWeekly", MakeParameters("wave", 12));
  Call("testClanDungeon", MakeParameters("wave", 12));
  Wait(8 * 24 * 3'600);
  EnterLeague();
  const auto mails = Read<Inbox>("inbox").unread;
  EXPECT_EQ(
      std::ranges::count_if(
          mails, [](const auto& mail) { return !mail.rewards.empty() && mail.rewards[0].amount == 777; }),
      2);
}

/// Two weekly dungeons begin on 15 November, in the morning and in the evening.
class TwoDungeonsOnOneDay : public LeaderboardsTest {
 protected:
  TwoDungeonsOnOneDay() : LeaderboardsTest(Content()) {}
  static const std::filesystem::path& Content() {
    static const ContentCopy content(ContentFolderForTestClock());
    content.Edit<Dungeon>(TitleDataKey::Dungeon, [](Dungeon& dungeon) {
      const char* dates[] = {"2023-11-13T00:00Z", "2023-11-15T06:00Z", "2023-11-15T18:00Z",
                             "2023-11-20T00:00Z", "2023-11-27T00:00Z"};
      for (std::size_t i = 0; auto& each : dungeon.weeklyDungeons) {
        each.startDate = dates[i];
        each.endDate = dates[++i];
      }
    });
    return content.folder.path;
  }
};

TEST_F(TwoDungeonsOnOneDay, GrantAPrizeEach) {
  EnterLeague();
  const int before = CountUnreadMails();
  for (const int wave : {10, 11, 12}) {
    Call("testWeekly", MakeParameters("wave", wave));
    Wait(11 * 3'600);  // so that the three games are in different dungeons
  }
  EnterLeague();
  EXPECT_EQ(CountUnreadMails(), before + 2) << "the third dungeon hasn't ended yet";
  const auto rows = GetDungeonRows("WKLY003");
  ASSERT_EQ(rows.size(), 1U);
  EXPECT_EQ(rows[0].weekly_point, "12_12");
}

TEST_F(LeaderboardsTest, RefusesRequestsForAnotherPlayer) {
  const std::string other = std::exchange(id, SignIn("two").PlayFabId);
  id = other;
  EXPECT_EQ(EnterLeague().group, "");
}

}  // namespace
}  // namespace Viza
