#include "core/app_service.h"
#include "engine/device/web.h"
#include "engine/format.h"
#include "fixtures/signed_in_player.h"
#include "player/lobby/battle_arena_notifier.h"
#include "player/lobby/clan_cache.h"
#include "player/lobby/event_mode_checker.h"
#include "rules/global_common.h"

namespace Viza {

using BattleArenaTest = SignedInPlayer;

TEST_F(BattleArenaTest, RanksByPointsThenByTime) {
  const auto arena = BattleArenaNotifier::ToBattleArenaData({{.point = 30, .registered_time = 1},
                                                             {.point = 50, .registered_time = 2},
                                                             {.point = 50, .registered_time = 1}});
  ASSERT_EQ(arena.Players.size(), 3u);
  EXPECT_EQ(arena.Players[0].registered_time, 1);
  EXPECT_EQ(arena.Players[1].registered_time, 2);
  EXPECT_EQ(arena.Players[2].point, 30);
}

TEST_F(BattleArenaTest, ReportsOnlyGainsWithinAPeriod) {
  std::string events;
  BattleArenaNotifier::OnLocalLeaderboardChanged->Add(
      &player, [&](const LeaderboardPlayer& own, const LeaderboardPlayer* rival, DateTime) {
        events += Format("{0} at {1} after {2}; ", own.point, own.position, rival ? rival->name : "nobody");
      });
  const auto fetch = [&](int point) {
    BattleArenaNotifier::ToBattleArenaData(
        {{.point = 50, .name = "Ann"}, {.point = 70, .name = "Bob"}, {.point = point, .is_player = "True"}});
    return std::exchange(events, {});
  };
  player.leaderboard.end_time = "2023-12-01 00:00:00";
  EXPECT_EQ(fetch(40), "40 at 2 after Ann; ");
  EXPECT_EQ(fetch(40), "");
  EXPECT_EQ(fetch(60), "60 at 1 after Bob; ");
  player.leaderboard.end_time = "2023-12-08 00:00:00";
  EXPECT_EQ(fetch(10), "10 at 2 after Ann; ");
  EXPECT_EQ(fetch(0), "0 at 2 after Ann; ");
  EXPECT_EQ(fetch(0), "0 at 2 after Ann; ") << "a player without points should always be informed";
}

/// Web requests get no reply until the test sends one.
class LobbyWebTest : public SignedInPlayer {
 protected:
  LobbyWebTest() {
    for (const std::string& address : {*GlobalCommon::s3Endpoint, *GlobalCommon::roomServerEndpoint})
      AddWebHandler(address,
                    [this](const WebRequest&, const WebReplyCallback& reply) { requests.push_back(reply); });
  }
  void ReplyToLastRequest(int status, const std::string& text) {
    requests.back()(status, text);
    RunFrames(2);
  }
  std::vector<WebReplyCallback> requests;
};

TEST_F(LobbyWebTest, RepeatsAnEventCheckAfterASceneChange) {
  EventModeChecker checker;
  EXPECT_EQ(EventModeChecker::MessageInterval(), 1);
  SceneObject& lobby = NewObject("lobby");
  lobby.Add<Component>().StartRoutine(checker.Check(true));
  RunFrames();
  EXPECT_EQ(EventModeChecker::CurrentState(), EventModeChecker::State::Checking);
  Destroy(&lobby);
  RunFrames();
  EXPECT_EQ(EventModeChecker::CurrentState(), EventModeChecker::State::Failed);

  AppService::instance()->StartRoutine(checker.Check(true));
  RunFrames();
  ASSERT_EQ(requests.size(), 2u);
  ReplyToLastRequest(200,
                     R"({"privateMirror": {"activatedAt": 1, "expiredAt": 2000000000, "managerUids": ["M"],
      "messageInterval": 2.5, "messages": ["Today!"]}})");
  EXPECT_TRUE(EventModeChecker::IsPrivateMirrorActivated());
  EXPECT_TRUE(EventModeChecker::IsManager("M"));
  EXPECT_FALSE(EventModeChecker::IsManager("N"));
  EXPECT_EQ(EventModeChecker::MessageInterval(), 2.5f);
  EXPECT_EQ(EventModeChecker::Messages(), std::vector<std::string>{"Today!"});
}

TEST_F(LobbyWebTest, CachesClanListsUntilTheyAreReset) {
  ClanCache& cache = *ClanCache::instance();
  RoutineHandle asking;
  const auto get = [&](const std::string& key) {
    cache.StartRoutine(cache.GetList(key), asking);
    RunFrames();
  };
  const auto page = [](const char* id, const char* next) {
    return Format(
        R"({"success": true, "data": {"Data": [{"Id": "{0}"}], "ExclusiveStartKey": {"id": "{1}"}}})", id,
        next);
  };
  get("");
  ReplyToLastRequest(200, R"({"success": true, "data": {"Data": []}})");
  EXPECT_FALSE(asking.IsRunning());
  get("");
  ReplyToLastRequest(200, page("one", "one"));
  get("");
  EXPECT_EQ(requests.size(), 2u)
      << "an empty list should be requested again, but a list with clans should be cached";

  int pages = 0;
  const auto requestNextPage = [&] {
    cache.StartRoutine(cache.GetAdditiveList("", [&](const auto&) { ++pages; }), asking);
    RunFrames();
  };
  requestNextPage();
  ReplyToLastRequest(200, page("two", ""));
  EXPECT_EQ(cache.RecommenedCaches().Size(), 2u);
  requestNextPage();
  EXPECT_TRUE(pages == 1 && !asking.IsRunning()) << "there is no further page";

  cache.Reset();
  get("");
  EXPECT_EQ(requests.size(), 4u);
}

}  // namespace Viza
