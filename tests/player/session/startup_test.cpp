#include "core/loading/home_loading_screen.h"
#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "player/backend/account_reader.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/online_manager.h"
#include "player/session/rejoin_info.h"
#include "texts/battle.h"
#include "texts/session.h"

namespace Viza {
namespace {

using StartupTest = ClientWithServer;

TEST_F(StartupTest, CreatesDataForANewPlayer) {
  Wait(5);
  EXPECT_TRUE(dynamic_cast<MainScene*>(Spotlight::sceneCommand()));
  EXPECT_TRUE(isPlayerDataReady);
  EXPECT_TRUE(PlayerData::Registered());
  const Deck* deck = PlayerData::instance().CurrentDeck();
  ASSERT_TRUE(deck);
  EXPECT_EQ(deck->Dices.size(), 5u);
}

TEST_F(StartupTest, OpensTheLobbyAgainAfterAReset) {
  Wait(5);
  const Ref<BaseScene> before = Spotlight::sceneCommand();
  world.GetStage().LoadScene("HomeScene");
  Wait(5);
  EXPECT_FALSE(before);
  EXPECT_TRUE(dynamic_cast<MainScene*>(Spotlight::sceneCommand()));
  EXPECT_FALSE(HomeLoadingScreen::instance()) << "the title's loading screen should be gone";
}

/// If the lobby is opened after the session was reset, it must load the account itself.
TEST_F(StartupTest, LoadsTheAccountWithoutTheTitleScreen) {
  Wait(5);
  OnlineManager::instance->LoadResetScene("a lost connection");
  world.GetStage().LoadScene("MainScene");
  Wait(3);
  EXPECT_EQ(world.GetStage().SceneName(), "MainScene");
  EXPECT_TRUE(isPlayerDataReady);
}

TEST_F(StartupTest, ReturnsToTheTitleWithoutAccountData) {
  Wait(5);
  AccountClient::Instance().SetTransport([](const ServiceRequest&, const auto&) {});
  OnlineManager::instance->LoadResetScene("a lost connection");
  world.GetStage().LoadScene("MainScene");
  Wait(16);
  EXPECT_EQ(world.GetStage().SceneName(), "HomeScene");
}

/// The tutorial needs no connection, and connecting must not close its local room.
TEST_F(StartupTest, ReconnectingDoesNotEndTheTutorial) {
  showsTutorial = true;
  while (!OnlineManager::instance || !OnlineManager::instance->isFullyReady()) Wait(0.02f);
  OnlineManager::instance->OnDisconnected(DisconnectCause::ConnectionLost);
  Wait(3);
  EXPECT_EQ(world.GetStage().SceneName(), "TutorialScene");
  EXPECT_TRUE(RoomClient::Instance().IsInRoom());
  OnlineManager::instance->DoAfterLoggedIn(true);  // tries to connect to the rooms
  Wait(1);
  EXPECT_TRUE(RoomClient::Instance().IsInRoom());
}

TEST_F(StartupTest, RestartsFromTheTutorialAfterAReset) {
  showsTutorial = true;
  Wait(5);
  ASSERT_EQ(world.GetStage().SceneName(), "TutorialScene");
  OnlineManager::instance->LoadResetScene("the account is shut");
  showsTutorial = false;
  Wait(6);
  EXPECT_EQ(world.GetStage().SceneName(), "MainScene");
}

/// If the account is opened in another window, a message appears in this one. The client connects again when
/// the player closes the message. If it did so by itself, the two windows could replace each other endlessly.
TEST_F(StartupTest, AsksBeforeReplacingAnotherWindow) {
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

/// After a restart, the lobby shows a message about the interrupted duel, unless the player won it.
TEST_F(InTheLobby, ReportsTheResultOfAMissedBattle) {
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
    std::string expectedToast;
  } cases[] = {{history(Won), ""},
               {{}, std::string(Texts::gameInterruptedText())},
               {history(Void), std::string(Texts::battleVoidText())},
               {history(Draw), std::string(Texts::drawReasonText())},
               {history(Lost), Format(Texts::battleLeftText(), -22)}};
  for (const auto& [log, expectedToast] : cases) {
    ChangeRecord(PlayerDataKey::history, log);
    RejoinInfo::Room = kRoom;
    world.GetStage().LoadScene("HomeScene");
    Wait(5);
    ASSERT_TRUE(dynamic_cast<MainScene*>(Spotlight::sceneCommand()));
    const bool hasToast = ToastMessage::IsValueCreated();
    EXPECT_EQ(
        hasToast ? ToastMessage::instance()->Object().GetHereOrBelow<Label>()->text.GetDisplayedText() : "",
        expectedToast);
  }
}

/// After a reset, the client may connect to the room service before the title screen has checked the version.
/// The lobby must show the newest data nevertheless.
TEST_F(InTheLobby, ShowsTheNewestDataAfterAReset) {
  PlayerData_Player changed = player.player;
  changed.nickname = "Newest";
  ChangeRecordOnServer(PlayerDataKey::player, changed);
  OnlineManager::instance->LoadResetScene("a lost connection");
  OnlineManager::instance->OnConnected();
  while (!isPlayerDataReady) Wait(0.02f);
  EXPECT_EQ(player.player.nickname, "Newest");
}

/// The previous session is still retrying a failed call. Its retry must not open the lobby with the old
/// records.
TEST_F(InTheLobby, ShowsTheNewestDataAfterAFailedStart) {
  bool isServerDown = true;
  std::function<void()> login;  // sends the delayed request to sign in
  AccountClient::Instance().SetTransport([&](ServiceRequest request, std::function<void(ServiceReply)> done) {
    if (isServerDown) return done({.status = 0});
    if (login || request.path.find("/Login") == std::string::npos)
      return services.QueueRequest(std::move(request), std::move(done));
    login = [=, this] { services.QueueRequest(request, done); };
  });
  OnlineManager::instance->DoAfterLoggedIn(false);
  Wait(1);
  isServerDown = false;
  PlayerData_Player changed = player.player;
  changed.nickname = "Newest";
  ChangeRecordOnServer(PlayerDataKey::player, changed);
  OnlineManager::instance->LoadResetScene("a lost connection");
  Wait(6);
  ASSERT_TRUE(login);
  login();
  while (!isPlayerDataReady) Wait(0.02f);
  EXPECT_EQ(player.player.nickname, "Newest");
}

/// If the server can't be reached, a message appears after some seconds. A short outage isn't reported.
TEST_F(InTheLobby, ReportsAnOutageAfterSomeSeconds) {
  AccountClient::Instance().SetTransport([](ServiceRequest, const auto& done) { done({.status = 0}); });
  AccountReader::instance()->Reload();
  AccountReader::instance()->RunWhenUpToDate([] { ADD_FAILURE(); });
  Wait(1);
  EXPECT_FALSE(ToastMessage::IsValueCreated() && ToastMessage::IsShown());
  EXPECT_EQ(FrontPopupName(), "SpinnerPopup");
  Wait(5);
  EXPECT_TRUE(ToastMessage::IsShown());
}

}  // namespace
}  // namespace Viza
