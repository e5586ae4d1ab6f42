#include "core/app_service.h"
#include "fixtures/content_copy.h"
#include "fixtures/two_worlds.h"
#include "player/backend/call_server_function.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/auth_manager.h"
#include "records/functions/clans.h"
#include "records/results/read_game_result.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/battles/game_state_info.h"
#include "rules/constants/bots.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"
#include "services/results/battle_limits.h"

namespace Viza {
namespace {

/// The player's counters. The first four have no change event of their own. The others are in the order in
/// which their events are raised.
constexpr std::array kCounterNames{"win",   "lose",     "streak", "best",       "trophies", "tickets",
                                   "coins", "diamonds", "crowns", "admissions", "hearts",   "games"};
constexpr std::size_t kTrophiesIndex = 4, kFirstCounterWithEvent = kTrophiesIndex;
using Counters = std::array<int, kCounterNames.size()>;

Counters ReadCounters() {
  const PlayerData& data = PlayerData::instance();
  return {data.Win(),           data.Lose(),
          data.WinStreak(),     data.MaxBattleTrophy(),
          data.BattleTrophy(),  data.CoopTickets(),
          data.Coins(),         data.Diamonds(),
          data.SeasonCrowns(),  data.CoopAdmissionTickets(),
          data.DungeonHearts(), data.GamePlayed()};
}

std::string FormatChange(std::string_view name, int difference) {
  return difference == 0 ? ""
                         : std::string(name) + (difference > 0 ? "+" : "") + std::to_string(difference) + " ";
}

std::string DescribeDifference(const Counters& from, const Counters& to, std::size_t first = 0) {
  std::string text;
  for (std::size_t i = first; i < kCounterNames.size(); ++i)
    text += FormatChange(kCounterNames[i], to[i] - from[i]);
  return text;
}

class BattleResultsTest : public TwoWorlds {
 protected:
  BattleResultsTest()
      : TwoWorlds({.content = ContentFolderForTestClock(),
                   .seed = 1,
                   .canEnterAnyRoom = true,
                   .logSink = MakeFailOnErrorSink()}) {
    InitPlayer(a, R"({"nickname":"Ada","battle_trophy":1100,"max_battle_trophy":1100})");
    InitPlayer(b, R"({"nickname":"Bo","battle_trophy":1150,"max_battle_trophy":1200,"win_streak":4})");
  }

  void InitPlayer(Player& player, const std::string& record) {
    In(player, [&] {
      AppService::CreateInstance();
      isPlayerDataReady = true;
      WriteRecord("player", record);
      WriteRecord("ticket", R"({"CoopAdmission":3,"dh":3,"MirrorMode":1})");
      WriteRecord(".mirror_ticket", "true");
      WriteRecord("dungeon", R"({"completedDungeonLevels":[{"id":"D001","count":3}]})");
      WriteRecord("dices", R"([{"VizaType":"Fire","ClassLevel":3,"Count":1}])");
      PlayFabCommunicator::LoadTitleData(
          [](RequestResult requestResult) { ASSERT_EQ(requestResult, RequestResult::Succeeded); });
    });
    RunFrames(2);
    ReloadPlayerData(player);
  }
  /// Changes a record of the current world's player on the server, even one that clients may not write.
  static void WriteRecord(std::string key, std::string value) {
    JsonObject record;
    record.Add("key", std::move(key));
    record.Add("value", std::move(value));
    PlayFabCommunicator::ExecuteCloudScript({"testWrite"}, std::move(record), {}, {});
  }
  void ReloadPlayerData(Player& player) {
    bool isRead = false;
    In(player, [&] { AuthManager::instance().RefreshPlayerData([&](RequestResult) { isRead = true; }); });
    RunFrames(2);
    ASSERT_TRUE(isRead);
  }

  /// A duel of one minute that `a` has won, as the room service reports it.
  RoomResult MakeDuelResult(const std::string& loser, const RoomTable& values) const {
    return {.room = "kr-1-GB-1",
            .game = RoomName::Parse("kr-1-GB-1"),
            .winner = {.user = a.userId, .playedMilliseconds = 60'000},
            .loser = {.user = loser, .playedMilliseconds = 60'000},
            .roomMilliseconds = 60'000,
            .battleMilliseconds = 60'000,
            .values = values};
  }

  /// Lets the master report a phase of the battle.
  void ReportPhase(Player& master, int wave, GameState state = GameState::Ending) {
    In(master, [&] {
      ClientOf(master).CurrentRoom()->SetProperties(
          {{"gsi", WriteJson(GameStateInfo{.gameState = state, .waveRound = wave})}});
    });
    RunFrames(2);
  }
  void Play(int seconds = 900) {
    for (Player* player : {&a, &b})
      if (ClientOf(*player).IsInRoom()) SetReady(*player);
    ReportPhase(a, 0);
    In(a, [&] {  // each king has been damaged
      if (const Room* room = ClientOf(a).CurrentRoom())
        for (const auto& member : room->Members()) member->SetProperties({{"hp", 1}});
    });
    Wait(seconds);
  }
  void Wait(int seconds) {
    now += seconds * 1'000;
    for (Player* player : {&a, &b}) {
      Clock& clock = player->world.GetClock();
      clock.SetUnixSeconds(clock.UnixSeconds() + seconds);
    }
    RunFrames();
  }
  /// The result as written by the client that ends the battle.
  static RoomTable MakeReportedResult(const Player& winner, const Player& loser) {
    return {{"winner", winner.userId}, {"loser", loser.userId}, {"isSurrender", false},
            {"winnerTrophy", 1100},    {"loserTrophy", 1150},   {"wave", 21},
            {"winnerHP", 1},           {"loserHP", 0},          {"duration", 60},
            {"winningStreak", 1},      {"winnerMonsterKill", 7}};
  }
  void ReportResult(Player& writer, RoomTable result) {
    In(writer, [&] { ClientOf(writer).CurrentRoom()->SetProperties({{"result", std::move(result)}}, true); });
    RunFrames(2);
  }
  /// Lets the master report that the battle ends in this wave, and that the loser has no hit points left.
  /// Clients do this before they write the result.
  void ReportEnd(Player& master, const Player& loser, int wave = 21) {
    ReportPhase(master, wave);
    In(master, [&] {
      for (const auto& member : ClientOf(master).CurrentRoom()->Members())
        if (member->UserId() == loser.userId) member->SetProperties({{"hp", 0}});
    });
    RunFrames(2);
  }
  /// Returns the room's result from this player's point of view.
  static GameResultInformation ReadResult(Player& player) {
    const Room& room = *ClientOf(player).CurrentRoom();
    return ReadGameResult(room.Properties().Get<RoomTable>("result"), room.Name(), player.userId, 0);
  }
  static void ProcessResult(Player& player) {
    In(player, [&] { PlayerCache::instance().ProcessGameResult(ReadResult(player)); });
  }
  static Counters GetCounters(Player& player) { return In(player, ReadCounters); }
  static const PlayerData& GetPlayerData(Player& player) {
    return In(player, []() -> const PlayerData& { return PlayerData::instance(); });
  }

  /// Appends to `events` the changes of the counters below, which the lobby would animate.
  void StartRecordingChanges(Player& player, std::string& events) {
    const World::Scope scope(player.world);
    PlayerDataManager& manager = PlayerDataManager::instance();
    const auto recordEvent = [&](const char* name, PlayerDataManager::CounterEvent& event) {
      event.Add(&manager, [&events, name](const PlayerDataChangeArgument& change) {
        events += FormatChange(name, change.addAmount);
      });
    };
    recordEvent("trophies", manager.OnTrophiesChanged);
    recordEvent("tickets", manager.OnCoopTicketChanged);
    recordEvent("coins", manager.OnCoinsChanged);
    recordEvent("diamonds", manager.OnDiamondsChanged);
    recordEvent("crowns", manager.OnCrownsChanged);
    recordEvent("admissions", manager.ChangedCoopAdmission);
    recordEvent("hearts", manager.ChangedDungeonHeart);
    recordEvent("games", manager.OnExpChanged);
  }
};

struct Outcome {
  std::string atOnce;     // changes that the client calculates itself
  std::string afterRead;  // further changes, after the account is read again
};
struct Battle {
  const char* room;
  Outcome winner, loser;
};
void PrintTo(const Battle& battle, std::ostream* out) { *out << battle.room; }

class BattleOutcomes : public BattleResultsTest, public testing::WithParamInterface<Battle> {};

TEST_P(BattleOutcomes, CountOnceAndEquallyInClientAndServer) {
  const std::string room = GetParam().room;
  EnterSameRoom(room);
  struct ObservedSide {
    Player& player;
    const Outcome& expected;
    Counters before{};
    std::string events{};
  } sides[] = {{a, GetParam().winner}, {b, GetParam().loser}};
  for (ObservedSide& side : sides) {
    side.before = GetCounters(side.player);
    StartRecordingChanges(side.player, side.events);
    In(side.player,
       [&] { PlayerDataManager::instance().StartGame(GameModeHelper::GetGameModeFromRoomName(room)); });
  }
  Play();
  ReportEnd(a, b);
  ReportResult(a, MakeReportedResult(a, b));
  for (ObservedSide& side : sides) ProcessResult(side.player);
  ReportResult(b, MakeReportedResult(b, a));

  for (ObservedSide& side : sides) {
    SCOPED_TRACE(&side.player == &a ? "winner" : "loser");
    const Counters afterBattle = GetCounters(side.player);
    const std::string dungeons = WriteJson(GetPlayerData(side.player).dungeon);
    const auto progress = GetPlayerData(side.player).gameProgress.progress;
    EXPECT_EQ(DescribeDifference(side.before, afterBattle), side.expected.atOnce);
    ReloadPlayerData(side.player);
    const Counters afterReload = GetCounters(side.player);
    EXPECT_EQ(DescribeDifference(afterBattle, afterReload), side.expected.afterRead);
    EXPECT_EQ(side.events, DescribeDifference(side.before, afterReload, kFirstCounterWithEvent));
    EXPECT_EQ(WriteJson(GetPlayerData(side.player).dungeon), dungeons);
    for (const auto& [name, count] : progress)
      EXPECT_EQ(GetPlayerData(side.player).gameProgress.GetProgressValue(name), count) << name;
    ASSERT_EQ(GetPlayerData(side.player).histories.size(), 1u);
    EXPECT_EQ(GetPlayerData(side.player).histories[0].gameId, room);

    ProcessResult(side.player);
    EXPECT_EQ(GetCounters(side.player), afterReload) << "the server has already counted the battle";
  }
}

INSTANTIATE_TEST_SUITE_P(Modes, BattleOutcomes,
                         testing::Values(Battle{"kr-1-GB-7",
                                                {"win+1 streak+1 best+32 trophies+32 crowns+3 games+1 ",
                                                 "coins+100 "},
                                                {"lose+1 streak-5 trophies-22 crowns+2 games+1 ", ""}},
                                         Battle{"kr-1-GBWF-7", {"games+1 ", ""}, {"games+1 ", ""}},
                                         Battle{"kr-1-GC-7",
                                                {"tickets+38 crowns+2 admissions-1 games+1 ", ""},
                                                {"tickets+38 crowns+2 admissions-1 games+1 ", ""}},
                                         Battle{"kr-1-GCWF-7",
                                                {"tickets+38 crowns+2 admissions-1 games+1 ", ""},
                                                {"tickets+38 crowns+2 admissions-1 games+1 ", ""}},
                                         Battle{"kr-1-GM-7",
                                                {"win+1 streak+1 crowns+3 games+1 ", "diamonds+20 "},
                                                {"lose+1 streak-5 crowns+2 games+1 ", ""}},
                                         Battle{"kr-1-GDD001_2-7",
                                                {"tickets+15 crowns+3 games+1 ", "hearts-1 "},
                                                {"tickets+15 crowns+3 games+1 ", "hearts-1 "}},
                                         Battle{"kr-1-GDWFD001_4-7",
                                                {"tickets+15 crowns+3 games+1 ", "hearts-1 "},
                                                {"tickets+15 crowns+3 games+1 ", "hearts-1 "}}));

TEST_F(BattleResultsTest, TrustsTheNameAndTrophiesOfABot) {
  const std::string bot(Constants::botUserIds[0]);
  RoomTable result = MakeReportedResult(a, b);
  result.Set("loser", bot);
  result.Set("loserNickName", "Robo");
  result.Set("loserTrophy", 1'600);
  const std::int64_t time = a.world.GetClock().UnixSeconds();
  RoomResult roomResult = MakeDuelResult(bot, result);
  services.GetServices().MakeRoomServiceHost([=] { return time; })->SaveResult(roomResult);
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).histories.at(0).loserNickName, "Robo");
  const PlayerData_Player& record = GetPlayerData(a).player;
  for (const int trophies : {record.battle_trophy, record.best_trophy, record.best_season_trophy})
    EXPECT_EQ(trophies, 1'100 + 47);
}

TEST_F(BattleResultsTest, AResultSavedLateKeepsItsOriginalTime) {
  RoomResult roomResult = MakeDuelResult(b.userId, MakeReportedResult(a, b));
  const std::int64_t time = a.world.GetClock().UnixSeconds();
  roomResult.reportedAt = time - 7'200;  // two hours ago; the disk was full until now
  services.GetServices().MakeRoomServiceHost([=] { return time; })->SaveResult(roomResult);
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).histories.at(0).endedAt, time - 7'200);
  EXPECT_EQ(GetPlayerData(a).histories.at(0).duration, 60);
}

TEST_F(BattleResultsTest, ARoomHasOneResult) {
  const std::int64_t time = a.world.GetClock().UnixSeconds();
  for (const bool isSecond : {false, true}) {
    RoomResult roomResult = MakeDuelResult(b.userId, MakeReportedResult(a, b));
    services.GetServices().MakeRoomServiceHost([=] { return time; })->SaveResult(roomResult);
    EXPECT_EQ(roomResult.values.Get<bool>("winnerVoid"), isSecond);
  }
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).player.win, 1);
}

TEST_F(BattleResultsTest, TheLastFiftyGamesAreKept) {
  std::vector<PlayerData_History> games(50);
  for (std::size_t i = 0; i < games.size(); ++i) games[i].gameId = std::to_string(i);
  In(a, [&] { WriteRecord("history", WriteJson(games)); });
  RunFrames(2);
  const std::int64_t time = a.world.GetClock().UnixSeconds();
  RoomResult roomResult = MakeDuelResult(b.userId, MakeReportedResult(a, b));
  services.GetServices().MakeRoomServiceHost([=] { return time; })->SaveResult(roomResult);
  ReloadPlayerData(a);
  const std::vector<PlayerData_History>& kept = GetPlayerData(a).histories;
  ASSERT_EQ(kept.size(), 50u);
  EXPECT_EQ(kept.front().gameId, "1") << "the oldest game should be removed";
  EXPECT_EQ(kept.back().gameId, roomResult.room);
}

TEST_F(BattleResultsTest, ThePopularDecksPageShowsDecksOfDuels) {
  const auto page = [&](const std::string& tier, const std::string& language = "English") {
    return services.GetServices()
        .Handle({"/popular-decks", {}, {}, "no-header&tier=" + tier + "&language=" + language}, 1'700'000'000)
        .body;
  };
  EXPECT_NE(page("7").find("No battles have been played yet."), std::string::npos);
  RoomTable result = MakeReportedResult(a, b);
  result.Set("winnerKing", "Iron|3");
  result.Set("winnerNickName", "<script>");
  result.Set("winnerVizaAttrs", RoomTable{{"Fire", RoomTable{{"class", 3}}}, {"<b>", RoomTable{}}});
  RoomResult roomResult = MakeDuelResult(b.userId, result);
  services.GetServices().MakeRoomServiceHost([] { return 1'700'000'000; })->SaveResult(roomResult);
  roomResult.room = "kr-1-GB-2";
  roomResult.values.Set("isDraw", true);  // a draw doesn't count in the statistics of the decks
  services.GetServices().MakeRoomServiceHost([] { return 1'700'000'000; })->SaveResult(roomResult);
  const std::string tier = std::to_string(TrophyRule::GetTier(1'100));
  EXPECT_NE(page(tier).find(">Fire</i></div><small>Battles: 1 · Won: 100%"), std::string::npos);
  EXPECT_NE(page(tier, "German").find(">Feuer</i></div><small>Kämpfe: 1 · Gewonnen: 100%"),
            std::string::npos);
  EXPECT_NE(page("18").find("all tiers"), std::string::npos);
  EXPECT_EQ(page(tier).find("script"), std::string::npos);
  EXPECT_EQ(page(tier, "\"><script>"), page(tier));
}

TEST_F(BattleResultsTest, OnlyActiveBuffsIncreaseRewards) {
  In(a, [&] {
    WriteRecord("inAppAd", R"({"adBuff":[{"Type":"BattleCoinBonus","LastActivateTimestamp":)" +
                               std::to_string(a.world.GetClock().UnixSeconds()) + "}]}");
  });
  EnterSameRoom();
  In(a, [&] {
    ClientOf(a).CurrentRoom()->LocalMember()->SetProperties(
        {{"adBuff_BattleCoinBonus", 1}, {"adBuff_BattleTrophyBonus", 1}});
  });
  Play();
  ReportEnd(a, b);
  ReportResult(a, MakeReportedResult(a, b));
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).histories.at(0).wonCoin, 150);
  EXPECT_EQ(GetPlayerData(a).histories.at(0).trophyDiff, 32);
}

TEST_F(BattleResultsTest, OneTicketPaysForOneMirrorPrize) {
  for (const char* room : {"kr-1-GM-1", "kr-1-GM-2"}) {
    EnterSameRoom(room);
    Play();
    ReportEnd(a, b);
    ReportResult(a, MakeReportedResult(a, b));
    for (Player* player : {&a, &b}) In(*player, [&] { ClientOf(*player).Disconnect(); });
    RunFrames();
  }
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).diamonds, 20) << "one ticket should only pay for one prize";
  EXPECT_EQ(WriteJson(GetPlayerData(a).modeRecords),
            R"([{"gameMode":"Mirror","win":2,"lose":0,"streak":2}])");
  EXPECT_EQ(GetPlayerData(a).player.win, 2);
}

TEST_F(BattleResultsTest, AFinishedGameAddsAClanPoint) {
  In(a, [] {
    PlayFabCommunicator::ExecuteCloudScript(
        {"testGrant"}, std::get<JsonObject>(ToJson(MailReward{.type = RewardType::Coin, .amount = 20'000})),
        {}, {});
    const Functions::CreateClan clan{{.name = "Owls", .emblemIndex = 4},
                                     {PriceType::Coin, Constants::CreateClanCost}};
    CallTransaction(clan, {});
  });
  int number = 0;
  for (const auto& [points, seconds] : {std::pair(0, 12), {0, 900}, {1, 900}}) {  // the first game is void
    EnterSameRoom("kr-1-GB-" + std::to_string(++number));
    In(a, [&] { ClientOf(a).CurrentRoom()->LocalMember()->SetProperties({{"clanActivePoints", 99}}); });
    RunFrames(2);
    EXPECT_EQ(ClientOf(b).CurrentRoom()->FindMember(1)->Properties().Get<int>("clanActivePoints"), points);
    Play(seconds);
    ReportEnd(a, b);
    ReportResult(a, MakeReportedResult(a, b));
    for (Player* player : {&a, &b}) In(*player, [&] { ClientOf(*player).Disconnect(); });
    RunFrames();
  }
}

TEST_F(BattleResultsTest, AMirrorGameWithoutASecondTicketHasNoPrize) {
  In(b, [] { WriteRecord(".mirror_ticket", "false"); });
  EnterSameRoom("kr-1-GM-1");
  Play();
  ReportEnd(a, b);
  ReportResult(a, MakeReportedResult(a, b));
  ProcessResult(a);
  EXPECT_EQ(In(a, [] { return PlayerCache::instance().lastHistory->wonDiamond; }), 0)
      << "the game must not promise a prize";
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).diamonds, 0);
  EXPECT_EQ(In(a, [] { return PlayerData::instance().MirrorTickets(); }), 2)
      << "the player's own ticket should be given back";
  EXPECT_EQ(GetPlayerData(a).player.win, 1);
}

TEST_F(BattleResultsTest, AnUnfinishedMirrorGameReturnsTheTicket) {
  const auto tickets = [this] {
    ReloadPlayerData(a);
    return In(a, [] { return PlayerData::instance().MirrorTickets(); });
  };
  EnterSameBattle("kr-1-GM-1");
  for (Player* player : {&a, &b}) In(*player, [&] { ClientOf(*player).Disconnect(); });
  RunFrames(2);
  EXPECT_EQ(tickets(), 1) << "the players can still return to the battle";
  Wait(310);
  EXPECT_EQ(tickets(), 2);
}

TEST_F(BattleResultsTest, ADrawReturnsBothMirrorTickets) {
  EnterSameRoom("kr-1-GM-1");
  Play();
  for (const Player* player : {&a, &b}) ReportEnd(a, *player);
  ReportResult(a, MakeReportedResult(a, b));
  for (Player* player : {&a, &b}) {
    ReloadPlayerData(*player);
    EXPECT_EQ(In(*player, [] { return PlayerData::instance().MirrorTickets(); }), 2);
    const PlayerGameProgress& progress = GetPlayerData(*player).gameProgress;
    EXPECT_EQ(progress.GetProgressValue(ProgressType::MirrorPlayed), 1);
    EXPECT_EQ(progress.GetProgressValue(ProgressType::WinCount), 0);
    EXPECT_EQ(progress.GetProgressValue(ProgressType::LoseCount), 0);
  }
}

TEST_F(BattleResultsTest, AVoidGameReturnsBothMirrorTickets) {
  EnterSameRoom("kr-1-GM-1");
  Play(12);  // too short for a king to fall
  ReportEnd(a, b);
  ReportResult(a, MakeReportedResult(a, b));
  for (Player* player : {&a, &b}) {
    ReloadPlayerData(*player);
    EXPECT_EQ(In(*player, [] { return PlayerData::instance().MirrorTickets(); }), 2);
  }
}

/// The time that a player has spent alone in the room doesn't count as part of the battle.
TEST_F(BattleResultsTest, ABattleBeginsOnlyWithTwoPlayers) {
  ConnectBoth();
  In(a, [&] { ClientOf(a).CreateRoom("kr-1-GB-7"); });
  RunFrames(2);
  Play();
  In(b, [&] { ClientOf(b).JoinRoom("kr-1-GB-7"); });
  RunFrames(2);
  ReportPhase(a, 1);
  In(b, [&] { ClientOf(b).CurrentRoom()->LocalMember()->SetProperties({{"hand0_VizaType", 1}}); });
  RunFrames(2);
  EXPECT_TRUE(ClientOf(a).CurrentRoom()->FindMember(2)->Properties().Find("hand0_VizaType"))
      << "the late player should still be able to publish towers";
  SetReady(b);
  ReportEnd(a, b);
  ReportResult(a, MakeReportedResult(a, b));
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).player.win, 0);
  EXPECT_EQ(GetPlayerData(a).histories.size(), 1u);
}

TEST_F(BattleResultsTest, TheOpponentSeesTheActualTowers) {
  EnterSameRoom();
  const RoomTable falseProperties{{"nickName", "Admin"},
                                  {"trophy", 9'000},
                                  {"winStreak", 9'000},
                                  {"critical", 9'000},
                                  {"hand0_VizaType", static_cast<int>(VizaType::Fire)},
                                  {"hand0_ClassLevel", 15},
                                  {"hand1_VizaType", static_cast<int>(VizaType::Soul)},
                                  {"hand1_ClassLevel", 15},
                                  {"ready", 7}};
  const auto publish = [&] {
    In(a, [&] { ClientOf(a).CurrentRoom()->LocalMember()->SetProperties(falseProperties); });
    RunFrames(2);
  };
  const auto seenByB = [&](const char* key) {
    return ClientOf(b).CurrentRoom()->FindMember(1)->Properties().Get<int>(key);
  };
  publish();
  EXPECT_EQ(ClientOf(a).CurrentRoom()->LocalMember()->Properties().Get<std::string>("nickName"), "Ada");
  EXPECT_EQ(seenByB("trophy"), 1100);
  EXPECT_EQ(seenByB("winStreak"), 0);
  EXPECT_EQ(seenByB("critical"), In(a, [] { return PlayerData::instance().criticalDamage(); }));
  EXPECT_EQ(seenByB("hand0_ClassLevel"), 3);
  EXPECT_EQ(seenByB("hand1_VizaType"), static_cast<int>(VizaType::Fire))
      << "a tower that the player doesn't own should be replaced";
  EXPECT_EQ(seenByB("ready"), 7);

  MirrorModeDeckInfo mirror{.criticalDamage = 500};
  mirror.handDices.emplace_back().VizaType = VizaType::Wind;
  for (const bool isMirror : {false, true}) {
    if (isMirror) {
      for (Player* player : {&a, &b}) In(*player, [&] { ClientOf(*player).Disconnect(); });
      RunFrames();
      ConnectBoth();
      In(a, [&] { ClientOf(a).CreateRoom("kr-1-GM-1", {.properties = {{"gmi", WriteJson(mirror)}}}); });
      RunFrames(2);
      In(b, [&] { ClientOf(b).JoinRoom("kr-1-GM-1"); });
      RunFrames(2);
    }
    publish();
    EXPECT_EQ(seenByB("hand0_VizaType") == static_cast<int>(VizaType::Wind), isMirror);
    EXPECT_EQ(seenByB("critical") == 500, isMirror);
  }
}

TEST_F(BattleResultsTest, CorrectsDuplicateTowersAndFalseNames) {
  In(a, [] {
    WriteRecord("dices",
                R"([{"VizaType":"Fire","ClassLevel":3,"Count":1},{"VizaType":"Wind","ClassLevel":5}])");
  });
  const auto getCorrectedProperties = [&](const char* room, RoomTable properties = {}) {
    ConnectBoth();
    In(a, [&] { ClientOf(a).CreateRoom(room, {.properties = std::move(properties)}); });
    RunFrames(2);
    In(b, [&] { ClientOf(b).JoinRoom(room); });
    RunFrames(2);
    In(a, [&] {
      ClientOf(a).CurrentRoom()->LocalMember()->SetProperties(
          {{"hand0_VizaType", static_cast<int>(VizaType::Fire)},
           {"hand0_ClassLevel", 9},
           {"hand1_VizaType", static_cast<int>(VizaType::Fire)},
           {"hand1_ClassLevel", 9},
           {"critical", 900},
           {"clanName", std::string(9'000, 'x')},
           {"countryCode", std::string(9'000, 'x')}});
    });
    RunFrames(2);
    const RoomTable table = ClientOf(b).CurrentRoom()->FindMember(1)->Properties().ToTable();
    for (Player* player : {&a, &b}) In(*player, [&] { ClientOf(*player).Disconnect(); });
    RunFrames(2);
    return table;
  };
  const RoomTable duel =
      getCorrectedProperties("kr-1-GB-1", {{"gmi", WriteJson(MirrorModeDeckInfo{.criticalDamage = 900})}});
  EXPECT_NE(duel.Get<int>("critical"), 900) << "a deck for both players should only count in mirror games";
  EXPECT_EQ(duel.Get<int>("hand0_VizaType"), static_cast<int>(VizaType::Fire));
  EXPECT_EQ(duel.Get<int>("hand1_VizaType"), static_cast<int>(VizaType::Wind));
  EXPECT_EQ(duel.Get<int>("hand1_ClassLevel"), 5);
  EXPECT_EQ(duel.Get<std::string>("clanName"), "");
  EXPECT_EQ(duel.Get<std::string>("countryCode"), "");
  const RoomTable mirror = getCorrectedProperties("kr-1-GM-1");  // the room was created without a mirror deck
  EXPECT_EQ(mirror.Get<int>("hand1_ClassLevel"), Constants::randomMirrorModeTowerClassLevel);
}

/// The result screens show a draw, so both histories must contain it.
TEST_F(BattleResultsTest, ADrawAppearsInBothHistories) {
  EnterSameRoom();
  Play();
  ReportEnd(a, a);
  ReportEnd(a, b);
  ReportResult(a, MakeReportedResult(a, b));
  for (const auto& [player, opponent] : {std::pair(&a, "Bo"), std::pair(&b, "Ada")}) {
    ReloadPlayerData(*player);
    const PlayerData_History& game = GetPlayerData(*player).histories.at(0);
    EXPECT_TRUE(game.isDraw && !game.isWin) << opponent;
    EXPECT_EQ(game.winnerNickName, opponent) << "the battle log shows this name as the opponent's";
  }
}

TEST_F(BattleResultsTest, AnEarlySurrenderCountsAsADefeat) {
  EnterSameRoom();
  Play(1);
  RoomTable result = MakeReportedResult(a, b);
  result.Set("isSurrender", true);
  result.Set("winnerVoid", true);  // the loser can't declare the game void
  result.Set("loserVoid", true);
  ReportResult(b, result);
  for (const auto& [player, change] :
       {std::pair(&a, "win+1 streak+1 best+32 trophies+32 coins+100 crowns+3 games+1 "),
        std::pair(&b, "lose+1 streak-5 trophies-22 crowns+2 games+1 ")}) {
    const Counters before = GetCounters(*player);
    ProcessResult(*player);
    const Counters afterBattle = GetCounters(*player);
    ReloadPlayerData(*player);
    EXPECT_EQ(DescribeDifference(before, GetCounters(*player)), change);
    EXPECT_EQ(afterBattle[kTrophiesIndex], GetCounters(*player)[kTrophiesIndex]);
  }
}

/// `a` is the master but doesn't continue the battle, so `b` becomes the master. If `b` then reports that `a`
/// has won, the victory doesn't count.
TEST_F(BattleResultsTest, APlayerThatStallsCannotWin) {
  const struct {
    const char* room;
    bool isWonByB, isSurrender;
    const char *changesOfA, *changesOfB;
  } cases[] = {
      {"kr-1-GB-1", true, true, "lose+1 streak-1 trophies-19 games+1 ",
       "win+1 streak+1 best+11 trophies+61 coins+500 crowns+3 games+1 "},
      {"kr-1-GB-2", false, false, "", ""},
      {"kr-1-GC-3", true, true, "", ""},
      {"kr-1-GC-4", true, false, "", "tickets+38 crowns+2 admissions-1 games+1 "},
  };
  for (const auto& battleCase : cases) {
    SCOPED_TRACE(battleCase.room);
    EnterSameRoom(battleCase.room);
    for (Player* player : {&a, &b}) SetReady(*player);
    for (const int round : {1, 2})
      In(a, [&] {
        Room& room = *RoomClient::Instance().CurrentRoom();
        room.SetProperties({{"gsi", WriteJson(GameStateInfo{.waveRound = round})}});
      });
    RunFrames(50 * 16);
    ASSERT_TRUE(ClientOf(b).IsMaster());
    const Counters countersOfA = GetCounters(a), countersOfB = GetCounters(b);
    Wait(900);
    ReportEnd(b, battleCase.isWonByB ? a : b);
    RoomTable result = battleCase.isWonByB ? MakeReportedResult(b, a) : MakeReportedResult(a, b);
    result.Set("isSurrender", battleCase.isSurrender);
    ReportResult(b, result);
    for (Player* player : {&a, &b}) {
      ReloadPlayerData(*player);
      In(*player, [] { RoomClient::Instance().Disconnect(); });
    }
    RunFrames(2);
    EXPECT_EQ(DescribeDifference(countersOfA, GetCounters(a)), battleCase.changesOfA);
    EXPECT_EQ(DescribeDifference(countersOfB, GetCounters(b)), battleCase.changesOfB);
  }
}

TEST_F(BattleResultsTest, RejectsAnUnconfirmedVictory) {
  EnterSameRoom();
  Play();
  RoomTable surrender = MakeReportedResult(a, b);
  surrender.Set("isSurrender", true);
  for (const RoomTable& claim : {MakeReportedResult(a, b), surrender}) {
    ReportResult(a, claim);
    EXPECT_EQ(ClientOf(a).CurrentRoom()->Properties().Find("result"), nullptr) << "the battle should go on";
  }
  ReloadPlayerData(a);
  EXPECT_TRUE(GetPlayerData(a).histories.empty())
      << "the opponent still has hit points, and hasn't surrendered";
  ReportResult(b, surrender);
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).player.win, 1) << "the opponent has surrendered";
}

/// No king can fall within 20 seconds. So a duel of 20 seconds doesn't count if the master reports its own
/// victory. It does count if the master reports its own defeat.
TEST_F(BattleResultsTest, RejectsAVictoryThatIsTooEarly) {
  struct {
    int seconds;
    Player &winner, &loser;
    bool counts;
  } duels[] = {{20, a, b, false}, {40, a, b, true}, {20, b, a, true}};
  int number = 0;
  for (const auto& [seconds, winner, loser, counts] : duels) {
    SCOPED_TRACE(++number);
    EnterSameRoom("kr-1-GB-" + std::to_string(number));
    Play(seconds);
    ReportEnd(a, loser);
    const int before = GetPlayerData(winner).player.win;
    ReportResult(a, MakeReportedResult(winner, loser));
    ReloadPlayerData(winner);
    EXPECT_EQ(GetPlayerData(winner).player.win - before, counts);
    for (Player* player : {&a, &b}) In(*player, [&] { ClientOf(*player).Disconnect(); });
    RunFrames(2);
  }
}

/// Two players could arrange quick duels all day. So only a few of them count as victories and as played
/// games. Each surrender still counts as a defeat.
TEST_F(BattleResultsTest, OnlyAFewQuickDuelsCountInAnHour) {
  const auto playAndSurrender = [&](int number, int seconds) {
    EnterSameRoom("kr-1-GB-" + std::to_string(number));
    Play(seconds);
    RoomTable surrender = MakeReportedResult(a, b);
    surrender.Set("isSurrender", true);
    ReportResult(b, surrender);
    for (Player* player : {&a, &b}) In(*player, [&] { ClientOf(*player).Disconnect(); });
    RunFrames(2);
  };
  const auto games = [&](Player& player) {
    return GetPlayerData(player).gameProgress.GetProgressValue(ProgressType::GamePlayed);
  };
  const auto playVoidGame = [&](int number) {  // plays a game that is void
    EnterSameRoom("kr-1-GB-" + std::to_string(number));
    Play(12);
    ReportEnd(a, b);
    ReportResult(a, MakeReportedResult(a, b));
    for (Player* player : {&a, &b}) In(*player, [&] { ClientOf(*player).Disconnect(); });
    RunFrames(2);
  };
  playVoidGame(20);
  for (int i = 1; i <= 10; ++i) playAndSurrender(i, 12);
  for (Player* player : {&a, &b}) ReloadPlayerData(*player);
  EXPECT_EQ(GetPlayerData(a).player.win, 6);
  EXPECT_EQ(games(a), 6);
  EXPECT_EQ(GetPlayerData(b).player.lose, 10) << "each surrender should count as a defeat";
  EXPECT_EQ(games(b), 6);
  playAndSurrender(11, 61);
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).player.win, 7) << "a duel of normal length should count";
}

TEST_F(BattleResultsTest, DungeonsRequireAHeartAndAnUnlockedLevel) {
  struct {
    const char *what, *room, *tickets;
    int hearts;
  } games[] = {{"a level that is too high", "kr-1-GDD001_4-1", R"({"dh":3})", 3},
               {"a locked dungeon", "kr-1-GDD009_0-1", R"({"dh":3})", 3},
               {"an unknown dungeon", "kr-1-GDD999_0-1", R"({"dh":3})", 3},
               {"without a heart", "kr-1-GDD001_3-1", R"({"dh":0,"dhts":2000000000})", 0},
               {"the next level", "kr-1-GDD001_3-2", R"({"dh":3})", 2}};
  In(a, [] { WriteRecord("dungeon", R"({"completedDungeonLevels":[{"id":"D001","count":2}]})"); });
  for (const auto& game : games) {
    SCOPED_TRACE(game.what);
    In(a, [&] { WriteRecord("ticket", game.tickets); });
    EnterSameRoom(game.room);
    Play();
    ReportEnd(a, b, 60);
    RoomTable result = MakeReportedResult(a, b);
    result.Set("wave", 60);
    result.Set("loserHP", 1);
    ReportResult(a, result);
    ReloadPlayerData(a);
    const bool isPaid = game.hearts == 2;
    EXPECT_EQ(In(a, [] { return PlayerData::instance().DungeonHearts(); }), game.hearts);
    EXPECT_EQ(WriteJson(GetPlayerData(a).dungeon.completedDungeonLevels),
              isPaid ? R"([{"id":"D001","count":3}])" : R"([{"id":"D001","count":2}])");
    for (Player* player : {&a, &b}) In(*player, [&] { ClientOf(*player).Disconnect(); });
    RunFrames(2);
  }
}

/// A dungeon only counts as cleared after its last wave. In the first game, the master reports wave 60 too
/// early. The second game ends at wave 6.
TEST_F(BattleResultsTest, ADungeonIsClearedByItsLastWave) {
  const struct {
    const char* what;
    int seconds, wave;
  } games[] = {{"too fast", 112, 60}, {"left before the last wave", 900, 6}};
  int number = 0;
  for (const auto& [what, seconds, wave] : games) {
    SCOPED_TRACE(what);
    EnterSameRoom("kr-1-GDD001_4-" + std::to_string(++number));
    Play(seconds);
    ReportEnd(a, b, wave);
    ReportResult(a, MakeReportedResult(a, b));
    ReloadPlayerData(a);
    const PlayerData_History& game = GetPlayerData(a).histories.back();
    EXPECT_LE(game.wave, 6);
    EXPECT_GT(game.finalWave, 6);
    EXPECT_EQ(GetPlayerData(a).dungeon.completedDungeonLevels.at(0).count, 3)
        << "the next level must not count as completed";
    EXPECT_EQ(GetPlayerData(a).season.Crowns, 0);
    for (Player* player : {&a, &b}) In(*player, [&] { ClientOf(*player).Disconnect(); });
    RunFrames(2);
  }
}

TEST_F(BattleResultsTest, OnlyWavesSeenByTheRoomCount) {
  EnterSameRoom("kr-1-GC-1");
  Play();
  ReportEnd(a, b, 5);
  ReportResult(a, MakeReportedResult(a, b));
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).histories.at(0).wave, 5);
}

TEST_F(BattleResultsTest, LeavingACoopGameReducesTheReward) {
  for (const bool comesBack : {false, true}) {
    const std::string room = comesBack ? "kr-1-GC-2" : "kr-1-GC-1";
    SCOPED_TRACE(room);
    EnterSameBattle(room);
    In(b, [] { RoomClient::Instance().LeaveRoom(); });
    Play();
    if (comesBack) In(b, [&] { RoomClient::Instance().RejoinRoom(room); });
    RunFrames(2);
    ReportEnd(a, b);
    ReportResult(a, MakeReportedResult(a, b));
    for (Player* player : {&a, &b}) {
      ReloadPlayerData(*player);
      In(*player, [] { RoomClient::Instance().Disconnect(); });
    }
    RunFrames(2);
    EXPECT_EQ(GetPlayerData(a).histories.back().wonTicket, 38);
    EXPECT_EQ(GetPlayerData(b).histories.back().wonTicket, comesBack ? 38 : 2)
        << "a player who doesn't return should only get tickets for the first wave";
    EXPECT_EQ(GetPlayerData(b).player.max_coop_wave, comesBack ? 21 : 1);
  }
}

/// A player who leaves a dungeon early hasn't cleared it, even if their partner finishes it. Leaving shortly
/// before the end doesn't matter.
TEST_F(BattleResultsTest, LeavingADungeonEarlyDoesNotClearIt) {
  for (Player* player : {&a, &b}) In(*player, [] { WriteRecord("dungeon", "{}"); });
  for (const bool leavesLate : {false, true}) {
    const std::string room = leavesLate ? "kr-1-GDD001_0-2" : "kr-1-GDD001_0-1";
    SCOPED_TRACE(room);
    EnterSameBattle(room);
    if (leavesLate) Play();
    In(b, [] { RoomClient::Instance().Disconnect(); });
    leavesLate ? Play(10) : Play();
    ReportPhase(a, 60);
    ReportResult(a, MakeReportedResult(a, b));
    In(b, [] { RoomClient::Instance().Connect(); });
    RunFrames(5);
    for (Player* player : {&a, &b}) {
      ReloadPlayerData(*player);
      const bool hasCleared = player == &a || leavesLate;
      EXPECT_EQ(GetPlayerData(*player).dungeon.completedDungeonLevels.size(), hasCleared);
      EXPECT_EQ(GetPlayerData(*player).histories.back().earnedCrown, hasCleared ? 3 : 0);
      EXPECT_EQ(GetPlayerData(*player).histories.back().wave, hasCleared ? 10 : 1)
          << "the battle log shows this number";
      In(*player, [] { RoomClient::Instance().Disconnect(); });
    }
    RunFrames(2);
  }
}

/// The partners are away one after the other, so one of them always plays on.
TEST_F(BattleResultsTest, AlternatingAbsencesStillClearADungeon) {
  const std::string room = "kr-1-GDD001_3-1";
  EnterSameBattle(room);
  for (Player* away : {&a, &b}) {
    In(*away, [] { RoomClient::Instance().Disconnect(); });
    Wait(120);  // about half of the time that the dungeon takes
    In(*away, [] { RoomClient::Instance().Connect(); });
    RunFrames(5);
    In(*away, [&] { RoomClient::Instance().RejoinRoom(room); });
    RunFrames(5);
  }
  ReportPhase(a, 60);
  ReportResult(a, MakeReportedResult(a, b));
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).histories.back().Outcome(), BattleOutcome::Won);
}

/// A dungeon game that began with the last heart must count. This is also true if a game on another device
/// has used that heart meanwhile.
TEST_F(BattleResultsTest, AGameBegunWithTheLastHeartCounts) {
  In(a, [] { WriteRecord("ticket", R"({"dh":1,"dhts":2000000000})"); });
  EnterSameBattle("kr-1-GDD001_0-1");
  In(a, [] { WriteRecord("ticket", R"({"dh":0,"dhts":2000000000})"); });
  Play();
  ReportPhase(a, 60);
  ReportResult(a, MakeReportedResult(a, b));
  ReloadPlayerData(a);
  EXPECT_EQ(GetPlayerData(a).histories.back().Outcome(), BattleOutcome::Won);
  EXPECT_EQ(In(a, [] { return PlayerData::instance().DungeonHearts(); }), 0);
}

TEST_F(BattleResultsTest, CoopRewardsRequireAnAdmissionOrAPass) {
  constexpr const char* kTwoAdmissions = R"({"CoopAdmission":2,"CoopTicketNextRefreshTimestamp":2000000000})";
  In(a, [] { WriteRecord("ticket", kTwoAdmissions); });
  In(b, [] {
    WriteRecord("ticket", kTwoAdmissions);
    WriteRecord("season", WriteJson(PlayerData_Season{.Number = TitleData::instance().season().number,
                                                      .PassQuori = true}));
  });
  ConnectBoth();
  for (int game = 0; game < 3; ++game) {
    In(a, [&] { ClientOf(a).JoinOrCreateRoom("kr-1-GCWF-7"); });
    RunFrames(2);
    In(b, [&] { ClientOf(b).JoinRoom("kr-1-GCWF-7"); });
    RunFrames(2);
    Play();
    ReportEnd(a, b);
    ReportResult(a, MakeReportedResult(a, b));
    ReportResult(b, MakeReportedResult(a, b));
    for (Player* player : {&a, &b}) In(*player, [&] { ClientOf(*player).LeaveRoom(); });
    RunFrames(2);
  }
  for (Player* player : {&a, &b}) ReloadPlayerData(*player);
  const auto paid = [&](Player& player) {
    return std::ranges::count_if(GetPlayerData(player).histories,
                                 [](auto& game) { return game.wonTicket > 0; });
  };
  EXPECT_EQ(GetPlayerData(a).histories.size(), 3u);
  EXPECT_EQ(paid(a), 2);
  EXPECT_EQ(paid(b), 3) << "with a season pass, the player needs no admission";
}

TEST_F(BattleResultsTest, IgnoresFalseValuesInAResult) {
  const RoomTable falseTowers{{"Fire", RoomTable{{"class", 99}, {"powerUp", 1}}}};
  const RoomTable falseValues{{"winner", "somebody"},
                              {"winnerTrophy", -1'000'000},
                              {"loserTrophy", 1'000'000},
                              {"winnerHP", -1'000'000},
                              {"winnerMonsterKill", std::numeric_limits<int>::max()},
                              {"winnerBattleCoinBonus", true},
                              {"winnerNickName", "Admin"},
                              {"winnerVizaAttrs", falseTowers},
                              {"loserVizaAttrs", falseTowers},
                              {"wave", 99},
                              {"duration", std::numeric_limits<int>::min()}};
  EnterSameRoom();
  Play();
  ReportEnd(a, b);
  In(a, [&] {  // `a` also reports false counters for itself
    for (const char* what : {"hand0_KillCount", "bossKill", "MergeCount", "PowerUpCount"})
      ClientOf(a).CurrentRoom()->LocalMember()->SetProperties({{what, std::numeric_limits<int>::max()}});
  });
  ReportResult(a, falseValues);
  for (Player* player : {&a, &b}) ReloadPlayerData(*player);
  const PlayerData_History& game = GetPlayerData(a).histories.at(0);
  EXPECT_TRUE(game.isWin);
  EXPECT_EQ(game.trophyDiff, 32);
  EXPECT_EQ(game.wonCoin, 100);
  EXPECT_EQ(game.winnerNickName, "Ada");
  EXPECT_EQ(game.loserTrophy, 1150);
  EXPECT_EQ(GetPlayerData(b).season.Crowns, 2);
  const BattleLimits limits = In(a, [] { return BattleLimits(GameMode::Battle, 900, nullptr); });
  for (const auto& [what, maxCount] : {std::pair(ProgressType::KillMonstersCount, limits.maxKills),
                                       std::pair(ProgressType::KillBossesCount, limits.maxBossKills),
                                       std::pair(ProgressType::MergeCount, limits.maxActions),
                                       std::pair(ProgressType::PowerUpCount, limits.maxActions),
                                       std::pair(ProgressType::TotalTrophyCount, 32)})
    EXPECT_EQ(GetPlayerData(a).gameProgress.GetProgressValue(what), maxCount) << NameOf(what);
}

/// A player who reports their own defeat has lost, whatever else they report.
TEST_F(BattleResultsTest, AcceptsAnAdmittedDefeat) {
  const RoomTable otherTowers{{"Fire", RoomTable{{"class", 99}, {"powerUp", 1}}}};
  const RoomEntry falseValues[] = {{"isSurrender", true},
                                   {"isSurrender", false},
                                   {"winnerVizaAttrs", otherTowers},
                                   {"loserVizaAttrs", otherTowers},
                                   {"winner", 5}};
  int number = 0;
  for (const RoomEntry& falseValue : falseValues) {
    EnterSameRoom("kr-1-GB-" + std::to_string(++number));
    Play(15);
    RoomTable result = MakeReportedResult(a, b);
    result.Set(falseValue.key, falseValue.value);
    ReportResult(b, result);
    for (Player* player : {&a, &b}) {
      ReloadPlayerData(*player);
      In(*player, [] { RoomClient::Instance().Disconnect(); });
    }
    RunFrames(2);
    EXPECT_EQ(GetPlayerData(a).player.win, number) << falseValue.key;
    EXPECT_EQ(GetPlayerData(b).player.lose, number) << falseValue.key;
  }
}

/// `b` isn't the master, and reports in wave 7 that the game is over. The room must ignore this. The wave
/// that the master has reported counts for both players.
TEST_F(BattleResultsTest, OnlyTheMasterEndsACoopGame) {
  EnterSameBattle("kr-1-GC-1");
  ReportPhase(a, 7, GameState::Wave);
  Wait(110);
  for (const bool isSurrender : {false, true}) {
    RoomTable falseResult = MakeReportedResult(b, a);
    falseResult.Set("wave", 0);
    falseResult.Set("isSurrender", isSurrender);
    ReportResult(b, falseResult);
    EXPECT_EQ(ClientOf(b).CurrentRoom()->Properties().Find("result"), nullptr);
  }
  ReportResult(a, MakeReportedResult(a, b));
  for (Player* player : {&a, &b}) {
    ReloadPlayerData(*player);
    EXPECT_EQ(GetPlayerData(*player).histories.at(0).wave, 7);
  }
}

TEST_F(BattleResultsTest, AnImpossibleGameOnlyAppearsInTheHistory) {
  EnterSameRoom("kr-1-GC-1");
  RoomTable endless = MakeReportedResult(a, b);
  endless.Set("wave", std::numeric_limits<int>::max());
  const Counters before = GetCounters(a);
  Play(0);
  ReportResult(a, endless);  // immediately after the beginning
  ReloadPlayerData(a);
  EXPECT_EQ(DescribeDifference(before, GetCounters(a)), "");
  EXPECT_EQ(GetPlayerData(a).histories.size(), 1u);
}

}  // namespace
}  // namespace Viza
