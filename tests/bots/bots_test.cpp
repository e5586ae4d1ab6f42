#include <gtest/gtest.h>

#include "battle/scene/game_scene.h"
#include "bots/bot_client.h"
#include "bots/bot_persona.h"
#include "bots/bots.h"
#include "engine/clock.h"
#include "engine/device/web.h"
#include "fixtures/content_copy.h"
#include "fixtures/mirror_ticket.h"
#include "online/rooms/match_requests.h"
#include "online/rooms/room_client.h"
#include "player/backend/room_service_request.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "player/session/online_manager.h"
#include "rules/battles/string_cache.h"
#include "rules/constants/bots.h"
#include "rules/global_common.h"
#include "rules/towers/viza_type.h"
#include "services/embedded_services.h"

namespace Viza {
namespace {

/// A person without human opponents, on a server with bots.
class BotsTest : public testing::Test {
 protected:
  BotsTest() {
    services.Connect(world);
    SetLogSink(recordProblems);
  }

  /// Runs until `holds` returns true, for at most a minute. Returns the seconds that it took.
  template <class F>
  double WaitUntil(F holds) {
    const std::int64_t start = now;
    while (!holds() && now < start + 60'000) {
      services.Step(now += 20, world.GetClock().UnixSeconds());
      world.RunFrame(0.02f);
    }
    EXPECT_TRUE(holds());
    return static_cast<double>(now - start) / 1'000;
  }
  void Wait(int seconds) {
    const std::int64_t end = now + 1'000 * seconds;
    WaitUntil([&] { return now >= end; });
  }
  static const RoomMember& Opponent() {
    return *RoomClient::Instance().CurrentRoom()->LocalMember()->NextMember();
  }

  std::int64_t now = 1'000;
  std::vector<std::string> problems;
  LogSink recordProblems = [this](LogLevel level, std::string_view line) {
    if (line.ends_with("must not be called!")) return;  // harmless: a shot arrived after its monster was gone
    if (level != LogLevel::Info) problems.emplace_back(line);
  };
  EmbeddedServices services{{.content = ContentFolderForTestClock(),
                             .generatedContentFolder = ASSETS_BUILT,
                             .seed = 1,
                             .logSink = recordProblems}};
  Bots bots{services, 3, recordProblems};
  World world{{.dataFolder = {}, .virtualUtc = 1'700'000'000}};
  World::Scope scope{world};
  BotClient& person = BotClient::Create("person");
};

TEST_F(BotsTest, JoinAWaitingPlayerAndLeaveAfterTheBattle) {
  person.maxBattleSeconds = 30;
  EXPECT_NEAR(WaitUntil([&] { return person.HasBegunBattle(); }), 3.5, 0.5);
  EXPECT_EQ(Opponent().UserId(), Constants::botUserIds[0]);
  EXPECT_NE(Opponent().Properties().Get<int>(RoomPropertyKey("winCount")), 0)
      << "the server should keep the values that a bot sends";
  EXPECT_NEAR(WaitUntil([&] { return person.HasEnded(); }), 30, 1);
  EXPECT_LT(WaitUntil([&] { return bots.Count() == 0; }), 2);
  EXPECT_EQ(problems, std::vector<std::string>());
}

TEST(BotContentTest, ReadsItsOwnConfigurationAndDefaults) {
  const TemporaryFolder content;
  std::filesystem::create_directory(content.path / "bots");
  const auto write = [&](const char* config) { content.Write("bots/default-config.json", config); };
  EmbeddedServices services({.logSink = [](LogLevel, std::string_view) {}});
  const auto begin = [&] { Bots(services, 3, {}, content.path); };

  write(R"({"nickNamesFile": "bot_names.json", "data": {"0": {"strategy": {"skills": ["OnBoss"]}}}})");
  EXPECT_NO_THROW(begin()) << "missing values should come from the default configuration";
  const auto botContent = BotContent::Read({.folder = content.path / "bots"});
  EXPECT_EQ(botContent->botData.strategy.skills, std::vector<std::string>{"OnBoss"});
  write("{misspelt");
  EXPECT_THROW(begin(), std::runtime_error);
}

TEST_F(BotsTest, CanPlayAgainstEachOther) {
  // With a persona, this client plays as a bot.
  person.persona = std::make_shared<BotPersona>(BotContent::Read());
  EXPECT_LT(WaitUntil([&] { return person.HasBegunBattle(); }), 15)
      << "two bots should find each other, although both wait first";
}

TEST_F(BotsTest, PlayAtTheStrengthOfTheirDeck) {
  person.persona = std::make_shared<BotPersona>(BotContent::Read());
  GlobalCommon::pelkServerEndpoint = "http://play";
  std::string question, report;
  bool isOver = false;
  AddWebHandler(*GlobalCommon::pelkServerEndpoint, [&](const WebRequest& request, auto reply) {
    const auto isRequestTo = [&](const char* what) {
      return request.address.find(what) != std::string::npos;
    };
    if (isRequestTo("/ai-play/play/")) question = request.address;
    if (isRequestTo("/ai-play/end/")) isOver = true;
    if (isRequestTo("/bot-deck/") && request.body) report = request.address + *request.body;
    reply(200, isRequestTo("/bot-deck/") ? R"([{"deck_id":"d7","trophy":1200,"prob":1,
                   "note":"Fire3,Frozen2,Wind1,Electric4,Soul2-Iron5-130"}])"
                                         : "1");
  });
  WaitUntil([&] { return !question.empty(); });
  EXPECT_NE(question.find("?epsilon=0.6&"), std::string::npos) << question;
  EXPECT_TRUE(question.ends_with("dodge_prob=20")) << question;

  GameScene::Instance()->Finish(&GameScene::Instance()->battle->Opponent, true);
  WaitUntil([&] { return isOver && !report.empty(); });
  EXPECT_NE(report.find("/d7{"), std::string::npos) << report;
  EXPECT_NE(report.find(R"("bot_win":0)"), std::string::npos) << report;
}

/// In co-op, mirror and dungeon games, bots also join players who wait alone.
class BotsInModes : public BotsTest, public testing::WithParamInterface<GameMode> {};
INSTANTIATE_TEST_SUITE_P(All, BotsInModes,
                         testing::Values(GameMode::Coop, GameMode::Mirror, GameMode::Dungeon),
                         [](const auto& mode) { return std::string(NameOf(mode.param)); });

TEST_P(BotsInModes, JoinAWaitingPlayer) {
  person.mode = GetParam();
  person.dungeon = {"D001", 0};
  WaitUntil([] { return OnlineManager::instance->isFullyReady(); });
  PrepareMirrorGame([] {});
  EXPECT_LT(WaitUntil([&] { return person.HasBegunBattle(); }), 10);
  const int hand = Opponent().Properties().Get<int>(StringCache::handSlotToVizaTypeKeyName[0]);
  EXPECT_GT(hand, 0);
  WaitUntil([&] { return GameScene::Instance()->battle->Opponent.VizaField.GetTotalVizaCount() > 3; });
  EXPECT_EQ(problems, std::vector<std::string>());
}

TEST_F(BotsTest, UseTheirConfiguredNameAndRegion) {
  person.accountNickname = "Quorina";
  person.region = "usw";
  WaitUntil([&] { return person.HasBegunBattle(); });
  EXPECT_EQ(PlayerData::instance().player.nickname, "Quorina");
  EXPECT_TRUE(RoomClient::Instance().CurrentRoom()->Name().starts_with("usw-"));
}

TEST_F(BotsTest, RejoinTheirBattleOnRequest) {
  WaitUntil(
      [&] { return person.HasBegunBattle() && RoomClient::Instance().CurrentRoom()->HasBattleStarted(); });
  // Cuts the bot's connection. Each client signs in with one connection and plays with the next, so 0 and 1
  // are the player's.
  services.GetRooms().Disconnect(3);
  WaitUntil([&] { return Opponent().IsInactive(); });
  const RequestBotRejoin::RequestParam request{"asia", "1.0.0", RoomClient::Instance().CurrentRoom()->Name()};
  SendDetachedRequest(MakeRoomServiceRequest("/requestrejoin", WriteJson(request)));
  EXPECT_LT(WaitUntil([&] { return !Opponent().IsInactive(); }), 2);
  EXPECT_EQ(Opponent().ActorNumber(), 2);
}

TEST_F(BotsTest, ContinueAfterTheOpponentDisconnects) {
  WaitUntil([] { return GameScene::Instance() && GameScene::Instance()->battle->GSM->IsVizaActiveState(); });
  VizaField& field = GameScene::Instance()->battle->Player.VizaField;
  for (const VizaField::Slot& slot : field.VizaSlots())  // strong towers keep the player alive
    field.PlaceNormalTower(slot.position, VizaType::Fire, 5, VizaCreationType::PlayerSummon);
  Wait(10);
  services.GetRooms().Disconnect(1);
  for (int minute = 0; minute < 9 && bots.Count() > 0; ++minute) Wait(60);
  AuthManager::instance().RefreshPlayerData();
  Wait(1);
  EXPECT_EQ(PlayerData::instance().GamePlayed(), 1)
      << "the game should count, or players could avoid a defeat by disconnecting";
}

TEST_F(BotsTest, AreReplacedIfTheyCannotSignIn) {
  services.GetServices().ResetBotLogins(0);
  services.GetServices().GetAccountService().Ban(Constants::botUserIds[0], "", "Indefinite");
  EXPECT_LT(WaitUntil([&] { return person.HasBegunBattle(); }), 20);
  EXPECT_EQ(Opponent().UserId(), Constants::botUserIds[1]);
  EXPECT_EQ(problems.size(), 1u) << "only the first bot should be reported";
}

TEST_F(BotsTest, JoinAlthoughTheClockIsSetBack) {
  WaitUntil([] { return RoomClient::Instance().IsInRoom(); });
  world.GetClock().SetUnixSeconds(world.GetClock().UnixSeconds() - 86'400);
  EXPECT_LT(WaitUntil([&] { return person.HasBegunBattle(); }), 20);
}

TEST_F(BotsTest, LeaveWithoutAnOpponent) {
  WaitUntil([] { return RoomClient::Instance().IsInRoom(); });
  Destroy(&person.Object());
  WaitUntil([&] { return bots.Count() == 1; });
  EXPECT_LT(WaitUntil([&] { return bots.Count() == 0; }), 25);
}

}  // namespace
}  // namespace Viza
