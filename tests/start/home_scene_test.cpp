#include "core/popups/toast_message.h"
#include "core/popups/yes_no_popup.h"
#include "core/scenes/base_scene.h"
#include "core/scenes/spotlight.h"
#include "core/sound/background_music.h"
#include "engine/device/application.h"
#include "engine/device/screen.h"
#include "engine/device/web.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "online/accounts/account_client.h"
#include "online/protocol_version.h"
#include "online/rooms/room_client.h"
#include "player/session/connection_problem.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "player/session/play_fab_auth_service.h"
#include "rules/constants/online.h"
#include "rules/global_common.h"
#include "texts/failures.h"
#include "texts/session.h"

namespace Viza {
namespace {

class HomeSceneTest : public OneWorld {
 protected:
  HomeSceneTest() {
    AddWebHandler(GlobalCommon::s3Endpoint, [this](const WebRequest& request, const WebReplyCallback& reply) {
      const bool isVersionRequest = request.address.ends_with("/version_info");
      reply(isServerDown ? 0 : 200, isVersionRequest ? versions : "7");
    });
    AccountClient::Instance().SetTransport([this](const ServiceRequest& request, const auto& done) {
      calls.insert(request.query);
      done({.status = 0});
    });
  }
  void Open() {
    world.GetStage().LoadScene("HomeScene");
    RunFrames(50);
  }
  /// Presses the first button of the open dialog.
  void Confirm() {
    Popup* dialog = Spotlight::sceneCommand()->GetCurrentPopup();
    ASSERT_TRUE(dialog);
    Tap(dialog->Object().GetHereOrBelow<Button>()->Object());
    RunFrames(20);
  }
  /// Whether the open dialog contains the text.
  static bool DialogContains(std::string_view words) {
    std::vector<Label*> labels;
    if (Popup* dialog = Spotlight::sceneCommand()->GetCurrentPopup())
      dialog->Object().CollectHereAndBelow(labels);
    return std::ranges::any_of(labels, [=](const Label* label) {
      return label->text.GetDisplayedText().find(words) != std::string::npos;
    });
  }
  std::string versions = "1.0.0\n1.0.0";
  // the queries of the sent calls; automatic retries of a call have the same query
  std::set<std::string> calls;
  bool isServerDown = false;
};

TEST_F(HomeSceneTest, SendsAnOldVersionToTheStore) {
  std::string opened;
  SetDesktop({.openAddress = [&](const std::string& address) {
    opened = address;
    return true;
  }});
  versions = "2.0.0\n2.0.0";
  Open();
  EXPECT_TRUE(DialogContains(Texts::versionCheckFailDesc()));
  EXPECT_TRUE(DialogContains(Texts::updateFromHostText()));
  Confirm();
  EXPECT_EQ(opened, "market://details?id=" + Application::current->identifier);
  EXPECT_FALSE(Spotlight::sceneCommand()->GetCurrentPopup()) << "the player should see that it has closed";
  EXPECT_TRUE(ToastMessage::IsShown());
  RunFrames(100);
  EXPECT_TRUE(DialogContains(Texts::versionCheckFailDesc()));
  EXPECT_TRUE(calls.empty()) << "an old version must not sign in";
}

TEST_F(HomeSceneTest, DoesNotMentionAHostWhenPlayingAlone) {
  GlobalCommon::hasEmbeddedServer = true;
  versions = "2.0.0\n2.0.0";
  Open();
  EXPECT_TRUE(DialogContains(Texts::versionCheckFailDesc()));
  EXPECT_FALSE(DialogContains(Texts::updateFromHostText()));
}

TEST_F(HomeSceneTest, RetriesTheSignInWhenThePlayerConfirms) {
  Open();
  EXPECT_EQ(calls.size(), 1u);
  EXPECT_EQ(BackgroundMusic::instance()->CurrentMusic(), "") << "the music should begin after the greeting";
  RunFrames(750);
  EXPECT_EQ(BackgroundMusic::instance()->CurrentMusic(), "Main");
  EXPECT_EQ(calls.size(), 1u);
  Confirm();
  EXPECT_EQ(calls.size(), 2u);
}

TEST_F(HomeSceneTest, ReportsAFullDiskOfTheLocalServer) {
  GlobalCommon::hasEmbeddedServer = true;
  AccountClient::Instance().SetTransport(
      [](const auto&, const auto& done) { done({kStatusCannotSave, "{}"}); });
  Open();
  EXPECT_TRUE(DialogContains(Texts::diskFullText()));
  EXPECT_FALSE(std::exchange(errors, {}).empty());
}

TEST_F(HomeSceneTest, ReportsAFullDiskOfARemoteServer) {
  AccountClient::Instance().SetTransport(
      [](const auto&, const auto& done) { done({kStatusCannotSave, "{}"}); });
  Open();
  EXPECT_TRUE(DialogContains(Texts::servicesFullText()));
  EXPECT_FALSE(std::exchange(errors, {}).empty());
}

/// The game must show whether the client or the server is outdated. The server may have been replaced after
/// the game had read the version file.
TEST_F(HomeSceneTest, ShowsWhetherClientOrServerNeedsAnUpdate) {
  int server = 0;
  AccountClient::Instance().SetTransport([&](const auto&, const auto& done) {
    done({200, R"({"errorCode":11,"conversation":)" + std::to_string(server) + "}"});
  });
  for (const auto& [number, text] : {std::pair{kProtocolVersion - 1, Texts::serverOutdatedText()},
                                     std::pair{kProtocolVersion + 1, Texts::updateFromHostText()}}) {
    server = number;
    Open();
    EXPECT_TRUE(DialogContains(text)) << server;
    EXPECT_EQ(ConnectionProblemText(""), text) << "other popups should show the same text";
    EXPECT_FALSE(std::exchange(errors, {}).empty());
  }
}

TEST_F(HomeSceneTest, ShowsTheReasonAndEndOfABan) {
  AccountClient::Instance().SetTransport([](const auto&, const auto& done) {
    done({200, R"({"errorCode":1002,"errorDetails":{"cheating":["2099-12-31T23:59:59"]}})"});
  });
  Open();
  EXPECT_TRUE(DialogContains("cheating"));
  EXPECT_TRUE(DialogContains("2099-12-31T23:59:59 UTC"));
  Confirm();  // opens the customer support
  EXPECT_TRUE(DialogContains("cheating"));
  EXPECT_TRUE(DialogContains("2099-12-31T23:59:59 UTC"));
  EXPECT_TRUE(DialogContains(Texts::banAppealText()));
}

TEST_F(HomeSceneTest, IgnoresTheFailureOfTheLastMatch) {
  Open();
  RunFrames(750);
  OnlineManager& session = **OnlineManager::instance;
  session.search = &session.Object().Add<MatchSearch>();
  session.search->failure = MatchFailure::ServerStorageFull;
  EXPECT_TRUE(DialogContains(Texts::connectionProblemPopupText()));
  Confirm();
  RunFrames(750);
  EXPECT_TRUE(DialogContains(Texts::connectionProblemPopupText()));
}

TEST_F(HomeSceneTest, AsksBeforeCreatingAnotherAccount) {
  std::set<std::string> newAccountRequests;
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
    const bool isNew = request.body.find(R"("CreateAccount":true)") != std::string::npos;
    (isNew ? newAccountRequests : calls).insert(request.query);
    done(isNew ? ServiceReply() : ServiceReply{200, R"({"errorCode":4})"});
  });
  PlayFabAuthService::SetAuthType(Authtypes::Silent);  // the player has signed in before
  Open();
  EXPECT_EQ(calls.size(), 1u);
  Confirm();
  EXPECT_EQ(calls.size(), 2u) << "the game should try to sign in again";
  EXPECT_TRUE(newAccountRequests.empty());
  dynamic_cast<YesNoPopup&>(*Spotlight::sceneCommand()->GetCurrentPopup()).OnYes();
  RunFrames(20);
  EXPECT_EQ(newAccountRequests.size(), 1u);
}

TEST_F(HomeSceneTest, ReplacesTheOutageMessageAfterALateReply) {
  std::function<void(ServiceReply)> answer;
  AccountClient::Instance().SetTransport([&](const ServiceRequest&, const auto& done) { answer = done; });
  PlayFabAuthService::SetAuthType(Authtypes::Silent);  // the player has signed in before
  Open();
  RunFrames(50 * static_cast<int>(Constants::kCoverTimeoutSeconds));
  EXPECT_TRUE(DialogContains(Texts::connectionProblemPopupText()));
  answer({200, R"({"errorCode":4})"});
  RunFrames(20);
  EXPECT_TRUE(DialogContains(Texts::accountMissing_text()));
  Confirm();
  EXPECT_FALSE(Spotlight::sceneCommand()->GetCurrentPopup())
      << "the popup should close while the game signs in again";
}

TEST_F(HomeSceneTest, SignsInWhenTheServerIsBack) {
  isServerDown = true;
  GlobalCommon::webEndpoint = "http://example.com:8420";
  Open();
  RunFrames(400);
  EXPECT_TRUE(DialogContains(Format(Texts::serverDoesntAnswerText(), "http://example.com:8420")))
      << "the message should show the address, because it may be misspelt";
  EXPECT_TRUE(calls.empty());
  isServerDown = false;
  RunFrames(300);
  EXPECT_EQ(calls.size(), 1u) << "the game should sign in by itself";
}

using HomeSceneBanTest = InTheLobby;

TEST_F(HomeSceneBanTest, EntersTheLobbyWhenABanEnds) {
  const auto ban = [this](std::string_view reason, std::string_view until) {
    services.GetServices().GetAccountService().Ban(*PlayFabAuthService::PlayFabId, reason, until);
  };
  ban("cheating", "Indefinite");
  RoomClient::Instance().Disconnect();
  ReloadAccount();
  Wait(5);
  EXPECT_EQ(world.GetStage().SceneName(), "HomeScene");
  EXPECT_EQ(FrontPopupName(), "AlertPopup");
  ban("", "");
  Wait(10);
  EXPECT_EQ(world.GetStage().SceneName(), "MainScene");
}

TEST_F(HomeSceneBanTest, ReportsABanWhenThePlayerSearchesForABattle) {
  services.GetServices().GetAccountService().Ban(*PlayFabAuthService::PlayFabId, "cheating", "Indefinite");
  MainScene::Instance()->PlayBattle();
  Wait(5);
  EXPECT_EQ(world.GetStage().SceneName(), "HomeScene");
  EXPECT_EQ(FrontPopupName(), "AlertPopup");
}

using LostAccount = InTheLobby;

/// The server has restored a backup that doesn't contain the player's account.
TEST_F(LostAccount, IsAskedAboutOnlyOnce) {
  AccountClient::Instance().SetTransport([](const ServiceRequest& request, const auto& done) {
    const bool isLogin = request.path.find("/Login") != std::string::npos;
    done({200, isLogin ? R"({"errorCode":4})" : R"({"errorCode":2})"});
  });
  ReloadAccount();
  Wait(5);
  const Popup* question = Spotlight::sceneCommand()->GetCurrentPopup();
  ASSERT_TRUE(question);
  for (int second = 0; second < 10; ++second) {
    AccountClient::Instance().Send(GetPhotonAuthenticationToken{"chat"});  // as the chat does
    Wait(1);
    ASSERT_EQ(Spotlight::sceneCommand()->GetCurrentPopup(), question) << "the player is still reading it";
  }
}

using Start = ClientWithServer;

TEST_F(Start, ContinuesAfterALongServerOutage) {
  bool isServerSilent = false;
  GlobalCommon::hasEmbeddedServer = false;
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
    if (isServerSilent) return done({});
    isServerSilent = request.path.ends_with("/GetPhotonAuthenticationToken");
    services.QueueRequest(request, done);
  });
  Wait(Constants::kCoverTimeoutSeconds + 5);
  EXPECT_EQ(world.GetStage().SceneName(), "HomeScene");
  EXPECT_TRUE(Spotlight::sceneCommand()->GetCurrentPopup()) << "the player should be told why the game waits";
  isServerSilent = false;
  Wait(10);
  EXPECT_EQ(world.GetStage().SceneName(), "MainScene");
}

}  // namespace
}  // namespace Viza
