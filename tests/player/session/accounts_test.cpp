#include "engine/device/preferences.h"
#include "online/accounts/account_client.h"
#include "online/kits/push_service.h"
#include "player/backend/account_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data_ready.h"
#include "worlds/two_sessions.h"

namespace Viza {
namespace {

/// Both players can prove who they are at a provider: its token is their id there.
class SessionAccounts : public TwoSessions {
 protected:
  SessionAccounts() {
    services.Answering().Accounts().vouch = [](std::string_view, const std::string& token) { return token; };
    for (const Player* player : {&a, &b})
      In(*player, [&] {
        for (const SocialProvider provider : {SocialProvider::Facebook, SocialProvider::Google})
          SocialSignIn::Of(provider).identity = {player->device + "'s id", 2'000'000'000};
      });
  }
  static std::string IdOf(const Player& player) {
    return In(player, [] { return *PlayFabAuthService::PlayFabId; });
  }
  static AuthManager& Auth(const Player& player) {
    return In(player, []() -> AuthManager& { return AuthManager::instance(); });
  }
  /// Signs in anew, as the first scene does after a reset.
  void StartAgain(const Player& player) {
    In(player, [&] { player.session->isReset = false, player.session->InitAuth(false); });
    SecondsUntil([&] { return In(player, [&] { return player.session->isFullyReady(); }); });
  }
};

TEST_F(SessionAccounts, AreOpenedByALinkedProviderAndNoLongerByTheDevice) {
  const std::string id = IdOf(a);
  In(a, [&] { Auth(a).LoginFacebook(true); });
  SecondsUntil([&] { return Auth(a).IsLinked(Authtypes::Facebook); });
  Wait(1);
  EXPECT_EQ(In(a, PlayFabAuthService::AuthType), Authtypes::Facebook);
  EXPECT_EQ(Auth(a).ServiceIdWithPlatform(), "Facebook\ndevice A's id");

  In(a, [&] { Auth(a).LogoutFacebook(); });  // the device opens a new account
  SecondsUntil([&] { return IdOf(a) != id; });
  SecondsUntil([&] { return a.session->isReset; });
  StartAgain(a);
  EXPECT_FALSE(Auth(a).isLinkedServices());

  In(a, [&] { Auth(a).LoginFacebook(true); });  // it belongs to the first account, which is entered
  SecondsUntil([&] { return IdOf(a) == id; });
}

TEST_F(SessionAccounts, AreEnteredByTheProviderThatTheyAreLinkedTo) {
  const std::string id = IdOf(a);
  In(a, [&] { Auth(a).LoginGoogle(true); });
  SecondsUntil([&] { return Auth(a).IsLinked(Authtypes::Google); });
  Wait(1);
  In(a, [&] { Auth(a).LogoutGoogle(); });
  SecondsUntil([&] { return a.session->isReset; });
  StartAgain(a);
  ASSERT_NE(IdOf(a), id);
  In(a, [&] { Auth(a).LoginGoogle(true); });
  SecondsUntil([&] { return IdOf(a) == id; });
}

/// The first questions after a sign-in are asked again: nobody waits for the title's alert.
TEST_F(SessionAccounts, OpenSoonAfterTheServicesWereAwayForAMoment) {
  std::string asked;
  bool isAway = true;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      asked += request.body;
      const bool isCheck = request.body.find(R"("FunctionName":"check")") != std::string::npos;
      if (isAway && (isCheck || request.path.ends_with(GetPlayerCombinedInfo::kName)))
        return done({.status = 0});
      services.Ask(std::move(request), std::move(done));
    });
    a.session->Reset("");
    a.session->InitAuth(false);
  });
  Wait(3);
  isAway = false;
  EXPECT_LT(SecondsUntil([&] { return In(a, [&] { return a.session->isFullyReady(); }); }), 5);
  EXPECT_NE(asked.find("updateAfterLogin"), std::string::npos) << "it counts the days";
}

TEST_F(SessionAccounts, HearTheirOwnMessagesOnly) {
  std::string heard;
  for (const Player* player : {&a, &b})
    In(*player, [&] {
      PushService::Instance().messageReceived.Add(player->session,
                                                  [&, player](auto&) { heard += player->device; });
    });
  services.Rooms().Service().Push(IdOf(b), {"Inbox", ""});
  Wait(0.2);
  EXPECT_EQ(heard, "device B");
}

TEST_F(SessionAccounts, UnlinkOneWayAfterAnother) {
  In(a, [&] { Auth(a).LoginGoogle(true); });
  SecondsUntil([&] { return Auth(a).IsLinked(Authtypes::Google); });
  Wait(1);
  bool done = false;
  In(a, [&] { Auth(a).UnlinkAll([&] { done = true; }); });
  SecondsUntil([&] { return done; });
  EXPECT_FALSE(Auth(a).isLinkedServices());
}

TEST_F(SessionAccounts, AreDeletedForGood) {
  const std::string id = IdOf(a);
  bool done = false;
  In(a, [&] { AccountComponent::DeleteAccount([&] { done = true; }, {}); });
  SecondsUntil([&] { return done; });
  In(a, [&] {
    Auth(a).LogoutAll();
    a.session->Reset("deleted");
  });
  StartAgain(a);
  EXPECT_NE(IdOf(a), id);
  EXPECT_TRUE(In(a, [] { return PlayerData::Registered(); }));
}

TEST_F(SessionAccounts, TellOfABan) {
  services.Answering().Accounts().Ban(IdOf(a), "cheating", "Indefinite");
  In(a, [&] {
    a.session->Reset("");
    a.session->InitAuth(false);
  });
  SecondsUntil([&] { return a.session->banned.has_value(); });
  EXPECT_EQ(a.session->banned->reason, "cheating");
  EXPECT_EQ(a.session->banned->until, "Indefinite");
  EXPECT_FALSE(In(a, [] { return *isPlayerDataReady; }));
}

TEST_F(SessionAccounts, DoNotInheritTheRevisionOfTheOneBefore) {
  int forced = 0;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      forced += request.body.find("\"SpecificRevision\":9") != std::string::npos;
      services.Ask(std::move(request), std::move(done));
    });
    PlayFabCommunicator::ForceRevision(9);
    Auth(a).LogoutAll();
    a.session->Reset("");
  });
  StartAgain(a);
  EXPECT_EQ(forced, 0);
}

TEST_F(SessionAccounts, RegisterADeviceForMessagesOnce) {
  int registrations = 0;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      registrations += request.path.ends_with("AndroidDevicePushNotificationRegistration");
      services.Ask(std::move(request), std::move(done));
    });
    Preferences::Delete("SavedDeviceToken");  // the first sign-in has registered it already
  });
  Wait(0.2);
  for (int start = 0; start < 2; ++start) {
    In(a, [&] { a.session->Reset(""); });
    StartAgain(a);
    Wait(0.2);
  }
  EXPECT_EQ(registrations, 1);
  EXPECT_FALSE(In(a, [] { return Preferences::GetText("SavedDeviceToken"); }).empty());
}

}  // namespace
}  // namespace Viza
