#include "core/loading/home_loading_screen.h"
#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "lobby/frame/main_scene.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "player/backend/account_reader.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/online_manager.h"
#include "player/session/saved_game.h"
#include "texts/battle.h"
#include "texts/session.h"
#include "worlds/in_the_lobby.h"

namespace Viza {
namespace {

using WayToTheLobby = WholeGameStart;

TEST_F(WayToTheLobby, EndsWithARecordForANewPlayer) {
  Wait(5);
  EXPECT_TRUE(dynamic_cast<MainScene*>(Spotlight::sceneCommand()));
  EXPECT_TRUE(isPlayerDataReady);
  EXPECT_TRUE(PlayerData::Registered());
  const Deck* deck = PlayerData::instance().CurrentDeck();
  ASSERT_TRUE(deck);
  EXPECT_EQ(deck->Dices.size(), 5u);
}

TEST_F(WayToTheLobby, IsOpenAgainAfterAReset) {
  Wait(5);
  const Ref<BaseScene> before = Spotlight::sceneCommand();
  world.GetStage().LoadScene("HomeScene");
  Wait(5);
  EXPECT_FALSE(before);
  EXPECT_TRUE(dynamic_cast<MainScene*>(Spotlight::sceneCommand()));
  EXPECT_FALSE(HomeLoadingScreen::instance()) << "the title has gone";
}

/// The session was reset, and somebody led on to the lobby all the same.
TEST_F(WayToTheLobby, EndsWithAnAccountAlsoPastTheTitle) {
  Wait(5);
  OnlineManager::instance->LoadResetScene("a lost connection");
  world.GetStage().LoadScene("MainScene");
  Wait(3);
  EXPECT_EQ(world.GetStage().SceneName(), "MainScene");
  EXPECT_TRUE(isPlayerDataReady);
}

TEST_F(WayToTheLobby, LeadsBackToTheTitleWhereTheAccountDoesntCome) {
  Wait(5);
  AccountClient::Instance().SetTransport([](const ServiceRequest&, const auto&) {});
  OnlineManager::instance->LoadResetScene("a lost connection");
  world.GetStage().LoadScene("MainScene");
  Wait(16);
  EXPECT_EQ(world.GetStage().SceneName(), "HomeScene");
}

/// The tutorial needs no connection, and its own room must not make way for one.
TEST_F(WayToTheLobby, LeadsThroughATutorialThatNoReconnectionEnds) {
  meetsQuori = true;
  while (!OnlineManager::instance || !OnlineManager::instance->isFullyReady()) Wait(0.02f);
  OnlineManager::instance->OnDisconnected(DisconnectCause::ConnectionLost);
  Wait(3);
  EXPECT_EQ(world.GetStage().SceneName(), "TutorialScene");
  EXPECT_TRUE(RoomClient::Instance().IsInRoom());
  OnlineManager::instance->DoAfterLoggedIn(true);  // an answer from before may come late
  Wait(1);
  EXPECT_TRUE(RoomClient::Instance().IsInRoom());
}

TEST_F(WayToTheLobby, BeginsAnewFromTheTutorialWhenTheAccountIsShut) {
  meetsQuori = true;
  Wait(5);
  ASSERT_EQ(world.GetStage().SceneName(), "TutorialScene");
  OnlineManager::instance->LoadResetScene("the account is shut");
  meetsQuori = false;
  Wait(6);
  EXPECT_EQ(world.GetStage().SceneName(), "MainScene");
}

/// Two programs that take each other's place without end would be worse than either.
TEST_F(WayToTheLobby, AsksWhoeverWasReplacedByAnotherWindow) {
  Wait(5);
  OnlineManager::instance->OnDisconnected(DisconnectCause::Replaced);
  Wait(20);
  BaseScene* scene = Spotlight::sceneCommand();
  ASSERT_FALSE(dynamic_cast<MainScene*>(scene));
  ASSERT_TRUE(scene->GetCurrentPopup());
  scene->GetCurrentPopup()->Close();
  Wait(5);
  EXPECT_TRUE(dynamic_cast<MainScene*>(Spotlight::sceneCommand()));
}

/// Also when it ended just before the program did, and the account had counted it by then.
TEST_F(InTheLobby, ABattleThatEndedWithoutThePlayerIsToldOf) {
  using enum BattleOutcome;
  constexpr const char* kRoom = "kr-1-GB-9";
  const auto history = [&](BattleOutcome outcome) {
    return std::vector{PlayerData_History{.gameMode = GameMode::Battle,
                                          .gameId = kRoom,
                                          .outcome = outcome,
                                          .isSurrender = true,
                                          .trophyDiff = outcome == Lost ? -22 : 0}};
  };
  const struct {
    std::vector<PlayerData_History> log;
    int wasClosed;
    std::string told;
  } cases[] = {{history(Won), 0, ""},
               {{}, 0, std::string(Texts::battleInterruptedText())},
               {{}, 1, std::string(Texts::battleClosedText())},
               {history(Void), 1, std::string(Texts::battleVoidText())},
               {history(Draw), 0, std::string(Texts::drawReasonText())},
               {history(Lost), 1, Format(Texts::battleLeftText(), -22)}};
  for (const auto& [log, wasClosed, told] : cases) {
    Change(PlayerDataKey::history, log);
    SavedGame::Room = kRoom;
    SavedGame::WasClosed = wasClosed;
    world.GetStage().LoadScene("HomeScene");
    Wait(5);
    ASSERT_TRUE(dynamic_cast<MainScene*>(Spotlight::sceneCommand()));
    const bool isTold = ToastMessage::IsValueCreated();
    EXPECT_EQ(isTold ? ToastMessage::instance()->Object().GetBelow<Label>()->text.Shown() : "", told);
  }
}

/// Whatever the rooms do while the title checks the version.
TEST_F(InTheLobby, ComesAfterAResetWithTheNewestRecord) {
  PlayerData_Player changed = player.player;
  changed.nickname = "Newest";
  ChangeUnseen(PlayerDataKey::player, changed);
  OnlineManager::instance->LoadResetScene("a lost connection");
  OnlineManager::instance->OnConnected();
  while (!isPlayerDataReady) Wait(0.02f);
  EXPECT_EQ(player.player.nickname, "Newest");
}

/// The session before wanted to try again what had failed, and would open the lobby with the record it knew.
TEST_F(InTheLobby, ComesWithTheNewestRecordAlsoAfterAFailedStart) {
  bool isAway = true;
  std::function<void()> login;  // takes long
  AccountClient::Instance().SetTransport([&](ServiceRequest request, std::function<void(ServiceReply)> done) {
    if (isAway) return done({.status = 0});
    if (login || request.path.find("/Login") == std::string::npos)
      return services.Ask(std::move(request), std::move(done));
    login = [=, this] { services.Ask(request, done); };
  });
  OnlineManager::instance->DoAfterLoggedIn(false);
  Wait(1);
  isAway = false;
  PlayerData_Player changed = player.player;
  changed.nickname = "Newest";
  ChangeUnseen(PlayerDataKey::player, changed);
  OnlineManager::instance->LoadResetScene("a lost connection");
  Wait(6);
  ASSERT_TRUE(login);
  login();
  while (!isPlayerDataReady) Wait(0.02f);
  EXPECT_EQ(player.player.nickname, "Newest");
}

/// After some seconds; a short outage passes without a word.
TEST_F(InTheLobby, WhoWaitsForServicesThatAreGoneReadsWhy) {
  AccountClient::Instance().SetTransport([](ServiceRequest, const auto& done) { done({.status = 0}); });
  AccountReader::instance()->ReadAnew();
  AccountReader::instance()->WhenUpToDate([] { ADD_FAILURE(); });
  Wait(1);
  EXPECT_FALSE(ToastMessage::IsValueCreated() && ToastMessage::IsShown());
  EXPECT_EQ(Front(), "SpinnerPopup");
  Wait(5);
  EXPECT_TRUE(ToastMessage::IsShown());
}

}  // namespace
}  // namespace Viza
