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

class Home : public OneWorld {
 protected:
  Home() {
    AddWebHandler(GlobalCommon::s3Endpoint, [this](const WebRequest& request, const WebReplier& reply) {
      const bool isVersion = request.address.ends_with("/version_info");
      reply(isDown ? 0 : 200, isVersion ? versions : "7");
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
    Tap(dialog->Object().GetBelow<Button>()->Object());
    RunFrames(20);
  }
  /// Whether the open dialog contains the text.
  static bool Tells(std::string_view words) {
    std::vector<Label*> labels;
    if (Popup* dialog = Spotlight::sceneCommand()->GetCurrentPopup()) dialog->Object().GetAllBelow(labels);
    return std::ranges::any_of(
        labels, [=](const Label* label) { return label->text.Shown().find(words) != std::string::npos; });
  }
  std::string versions = "1.0.0\n1.0.0";
  // the queries of the sent calls; automatic retries of a call have the same query
  std::set<std::string> calls;
  bool isDown = false;
};

TEST_F(Home, SendsAnOldVersionToTheStore) {
  std::string opened;
  SetDesktop({.openAddress = [&](const std::string& address) {
    opened = address;
    return true;
  }});
  versions = "2.0.0\n2.0.0";
  Open();
  EXPECT_TRUE(Tells(Texts::versionCheckFailDesc()));
  EXPECT_TRUE(Tells(Texts::updateFromHostText()));
  Confirm();
  EXPECT_EQ(opened, "market://details?id=" + Application::current->identifier);
  EXPECT_FALSE(Spotlight::sceneCommand()->GetCurrentPopup()) << "the player should see that it has closed";
  EXPECT_TRUE(ToastMessage::IsShown());
  RunFrames(100);
  EXPECT_TRUE(Tells(Texts::versionCheckFailDesc()));
  EXPECT_TRUE(calls.empty()) << "an old version must not sign in";
}

TEST_F(Home, DoesNotMentionAHostWhenPlayingAlone) {
  GlobalCommon::hasEmbeddedServer = true;
  versions = "2.0.0\n2.0.0";
  Open();
  EXPECT_TRUE(Tells(Texts::versionCheckFailDesc()));
  EXPECT_FALSE(Tells(Texts::updateFromHostText()));
}

TEST_F(Home, RetriesTheSignInWhenThePlayerConfirms) {
  Open();
  EXPECT_EQ(calls.size(), 1u);
  EXPECT_EQ(BackgroundMusic::instance()->CurrentMusic(), "") << "the music should begin after the greeting";
  RunFrames(750);
  EXPECT_EQ(BackgroundMusic::instance()->CurrentMusic(), "Main");
  EXPECT_EQ(calls.size(), 1u);
  Confirm();
  EXPECT_EQ(calls.size(), 2u);
}

TEST_F(Home, ReportsAFullDiskOfTheLocalServer) {
  GlobalCommon::hasEmbeddedServer = true;
  AccountClient::Instance().SetTransport([](const auto&, const auto& done) {
    done({kStatusCannotSave, "{}"});
  });
  Open();
  EXPECT_TRUE(Tells(Texts::diskFullText()));
  EXPECT_FALSE(std::exchange(errors, {}).empty());
}

TEST_F(Home, ReportsAFullDiskOfARemoteServer) {
  AccountClient::Instance().SetTransport([](const auto&, const auto& done) {
    done({kStatusCannotSave, "{}"});
  });
  Open();
  EXPECT_TRUE(Tells(Texts::servicesFullText()));
  EXPECT_FALSE(std::exchange(errors, {}).empty());
}

/// The game must show whether the client or the server is outdated. The server may have been replaced after
/// the game had read the version file.
TEST_F(Home, ShowsWhetherClientOrServerNeedsAnUpdate) {
  int server = 0;
  AccountClient::Instance().SetTransport([&](const auto&, const auto& done) {
    done({200, R"({"errorCode":11,"conversation":)" + std::to_string(server) + "}"});
  });
  for (const auto& [number, text] : {std::pair{kProtocolVersion - 1, Texts::serverOutdatedText()},
                                     std::pair{kProtocolVersion + 1, Texts::updateFromHostText()}}) {
    server = number;
    Open();
    EXPECT_TRUE(Tells(text)) << server;
    EXPECT_EQ(ConnectionProblemText(""), text) << "other popups should show the same text";
    EXPECT_FALSE(std::exchange(errors, {}).empty());
  }
}

TEST_F(Home, ShowsTheReasonAndEndOfABan) {
  AccountClient::Instance().SetTransport([](const auto&, const auto& done) {
    done({200, R"({"errorCode":1002,"errorDetails":{"cheating":["2099-12-31T23:59:59"]}})"});
  });
  Open();
  EXPECT_TRUE(Tells("cheating"));
  EXPECT_TRUE(Tells("2099-12-31T23:59:59 UTC"));
  Confirm();  // opens the customer support
  EXPECT_TRUE(Tells("cheating"));
  EXPECT_TRUE(Tells("2099-12-31T23:59:59 UTC"));
  EXPECT_TRUE(Tells(Texts::banAppealText()));
}

TEST_F(Home, IgnoresTheFailureOfTheLastMatch) {
  Open();
  RunFrames(750);
  OnlineManager& session = **OnlineManager::instance;
  session.search = &session.Object().Add<MatchSearch>();
  session.search->failure = MatchFailure::ServerStorageFull;
  EXPECT_TRUE(Tells(Texts::connectionProblemPopupText()));
  Confirm();
  RunFrames(750);
  EXPECT_TRUE(Tells(Texts::connectionProblemPopupText()));
}

TEST_F(Home, AsksBeforeCreatingAnotherAccount) {
  std::set<std::string> made;
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
    const bool isNew = request.body.find(R"("CreateAccount":true)") != std::string::npos;
    (isNew ? made : calls).insert(request.query);
    done(isNew ? ServiceReply() : ServiceReply{200, R"({"errorCode":4})"});
  });
  PlayFabAuthService::SetAuthType(Authtypes::Silent);  // the player has signed in before
  Open();
  EXPECT_EQ(calls.size(), 1u);
  Confirm();
  EXPECT_EQ(calls.size(), 2u) << "the game should try to sign in again";
  EXPECT_TRUE(made.empty());
  dynamic_cast<YesNoPopup&>(*Spotlight::sceneCommand()->GetCurrentPopup()).OnYes();
  RunFrames(20);
  EXPECT_EQ(made.size(), 1u);
}

TEST_F(Home, ReplacesTheOutageMessageAfterALateReply) {
  std::function<void(ServiceReply)> answer;
  AccountClient::Instance().SetTransport([&](const ServiceRequest&, const auto& done) { answer = done; });
  PlayFabAuthService::SetAuthType(Authtypes::Silent);  // the player has signed in before
  Open();
  RunFrames(50 * static_cast<int>(Constants::kCoverTimeoutSeconds));
  EXPECT_TRUE(Tells(Texts::connectionProblemPopupText()));
  answer({200, R"({"errorCode":4})"});
  RunFrames(20);
  EXPECT_TRUE(Tells(Texts::accountMissing_text()));
  Confirm();
  EXPECT_FALSE(Spotlight::sceneCommand()->GetCurrentPopup())
      << "the popup should close while the game signs in again";
}

TEST_F(Home, SignsInWhenTheServerIsBack) {
  isDown = true;
  GlobalCommon::webEndpoint = "http://example.com:8420";
  Open();
  RunFrames(400);
  EXPECT_TRUE(Tells("http://example.com:8420"))
      << "the message should show the address, because it may be misspelt";
  EXPECT_TRUE(calls.empty());
  isDown = false;
  RunFrames(300);
  EXPECT_EQ(calls.size(), 1u) << "the game should sign in by itself";
}

using OpenGame = InTheLobby;

TEST_F(OpenGame, EntersTheLobbyWhenABanEnds) {
  const auto ban = [this](std::string_view reason, std::string_view until) {
    services.GetServices().GetAccounts().Ban(*PlayFabAuthService::PlayFabId, reason, until);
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

using Start = ClientWithServer;

TEST_F(Start, ContinuesAfterALongServerOutage) {
  bool isSilent = false;
  GlobalCommon::hasEmbeddedServer = false;
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
    if (isSilent) return done({});
    isSilent = request.path.ends_with("/GetPhotonAuthenticationToken");
    services.QueueRequest(request, done);
  });
  Wait(Constants::kCoverTimeoutSeconds + 5);
  EXPECT_EQ(world.GetStage().SceneName(), "HomeScene");
  EXPECT_TRUE(Spotlight::sceneCommand()->GetCurrentPopup()) << "the player should be told why the game waits";
  isSilent = false;
  Wait(10);
  EXPECT_EQ(world.GetStage().SceneName(), "MainScene");
}

}  // namespace
}  // namespace Viza
