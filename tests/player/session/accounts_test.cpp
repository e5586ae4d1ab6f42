/*
 * Signs two simulated players in and out and checks, mostly by account ID, which account the game
 * opens after links, logouts, lost replies, bans, resets and restarts. Code that acts as a player
 * runs inside In, because the managers it reaches belong to that player. Many tests give
 * AccountClient a transport that counts, drops or answers requests and hands the rest to the
 * simulated services. A reset only sets isReset on the session, so a test must call SignInAgain or
 * InitAuth itself before the player can go on. Flags that a transport reads are captured by
 * reference, so a test can end an outage midway.
 */
#include "core/device/prefs.h"
#include "engine/device/preferences.h"
#include "fixtures/two_sessions.h"
#include "online/accounts/account_client.h"
#include "online/platform/push_service.h"
#include "player/backend/account_reader.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data_ready.h"
#include "player/session/account_component.h"
#include "rules/global_common.h"

namespace Viza {
namespace {

class SessionAccounts : public TwoSessions {
 protected:
  // Returns a copy, so a test can keep the ID and compare it after the player has changed
  // accounts.
  static std::string IdOf(const Player& player) {
    return In(player, [] { return *PlayFabAuthService::PlayFabId; });
  }
  // The reference stays usable after In returns, so simple queries can be made directly, but calls
  // that start requests are still wrapped in In.
  static AuthManager& Auth(const Player& player) {
    return In(player, []() -> AuthManager& { return AuthManager::instance(); });
  }
  /// Signs in again, as the first scene does after a reset.
  void SignInAgain(const Player& player) {
    // The flag must be cleared here, because otherwise the next wait for isReset would end at once
    // with the old value.
    In(player, [&] { player.session->isReset = false, player.session->InitAuth(false); });
    // When this returns, the sign-in is complete, so callers can read the new ID straight away.
    WaitUntil([&] { return In(player, [&] { return player.session->isFullyReady(); }); });
  }
  /// Links the first account to a provider, and then signs in to a new account with the device.
  void LinkAndSwitchAccount() {
    In(a, [&] { Auth(a).LoginGoogle(true); });
    WaitUntil([&] { return Auth(a).IsLinked(Authtypes::Google); });
    // A logout that is requested while the login is still running leaves the link in place, as
    // AreLinkedOnceDespiteRepeatedTaps shows, so the login gets a second to finish.
    Wait(1);
    In(a, [&] { Auth(a).LogoutGoogle(); });
    // The logout resets the session by itself. Signing in before that would be undone by the
    // reset.
    WaitUntil([&] { return a.session->isReset; });
    SignInAgain(a);
  }
};

TEST_F(SessionAccounts, AreOpenedByALinkedProviderNotTheDevice) {
  const std::string id = IdOf(a);
  In(a, [&] { Auth(a).LoginFacebook(true); });
  WaitUntil([&] { return Auth(a).IsLinked(Authtypes::Facebook); });
  Wait(1);
  // Linking also changes the sign-in method, so the next start uses the provider instead of the
  // device.
  EXPECT_EQ(In(a, PlayFabAuthService::AuthType), Authtypes::Facebook);
  // The provider's name and the ID are joined by a line break: the ID "42" would give "Facebook",
  // a line break and "42".
  EXPECT_EQ(Auth(a).ServiceIdWithPlatform(), "Facebook\n" + Auth(a).serviceId());

  In(a, [&] { Auth(a).LogoutFacebook(); });  // the device gets a new account
  WaitUntil([&] { return IdOf(a) != id; });
  WaitUntil([&] { return a.session->isReset; });
  SignInAgain(a);
  // The link stays with the first account. If the new one took it over, the login below could not
  // lead back.
  EXPECT_FALSE(Auth(a).isLinkedServices());

  In(a, [&] { Auth(a).LoginFacebook(true); });  // this opens the first account, because it is linked
  WaitUntil([&] { return IdOf(a) == id; });
}

TEST_F(SessionAccounts, CanBeOpenedWithEachProvider) {
  // Pointers to the member functions let one sequence serve all three providers. A new provider
  // needs only another row with its login and logout.
  const struct {
    Authtypes provider;
    void (AuthManager::*login)(bool);
    void (AuthManager::*logout)();
  } cases[] = {
      {Authtypes::Google, &AuthManager::LoginGoogle, &AuthManager::LogoutGoogle},
      {Authtypes::Apple, &AuthManager::LoginApple, &AuthManager::LogoutApple},
      {Authtypes::SignInWithApple, &AuthManager::LoginSignInWithApple, &AuthManager::LogoutSignInWithApple}};
  for (const auto& [provider, login, logout] : cases) {
    SCOPED_TRACE(NameOf(provider));
    const std::string id = IdOf(a);
    // The structured binding is copied into a capture of its own, because C++17 and some compilers
    // don't let a lambda capture it through the default.
    In(a, [&, login = login] { (Auth(a).*login)(true); });
    WaitUntil([&, provider = provider] { return Auth(a).IsLinked(provider); });
    Wait(1);
    In(a, [&, logout = logout] { (Auth(a).*logout)(); });
    WaitUntil([&] { return a.session->isReset; });
    SignInAgain(a);
    // This must end the test on failure: if the device still opened the first account, the wait
    // for its ID below would succeed without any login.
    ASSERT_NE(IdOf(a), id);
    In(a, [&, login = login] { (Auth(a).*login)(true); });
    WaitUntil([&] { return IdOf(a) == id; });
    // Logging in with a provider that belongs to another account switches to that account and
    // resets the session, unlike the first login, which only adds a link.
    WaitUntil([&] { return a.session->isReset; });
    SignInAgain(a);
    // The pass ends with a logout, so the next provider doesn't start from the account that this
    // provider opens.
    In(a, [&, logout = logout] { (Auth(a).*logout)(); });
    WaitUntil([&] { return a.session->isReset; });
    SignInAgain(a);
  }
}

/// The player copies the file with the sign-in keys to another device, signs in there, and restarts the game.
/// The game must then open the same account.
TEST_F(SessionAccounts, CanBeMovedToAnotherDevice) {
  const std::string id = IdOf(a);
  In(a, [&] { Auth(a).LoginFacebook(true); });
  WaitUntil([&] { return Auth(a).IsLinked(Authtypes::Facebook); });
  Wait(1);
  // Only the key file is copied. The preferences of device B know nothing about the account, so
  // the player has to log in there once.
  std::filesystem::copy(a.folder.path / "sign-ins.json", b.folder.path / "sign-ins.json");
  In(b, [&] { Auth(b).LoginFacebook(true); });
  WaitUntil([&] { return IdOf(b) == id; });
  // The login has already opened the account, so only a restart shows whether device B remembers
  // it and doesn't fall back to the account it had before.
  KillProgram(b);
  StartProgram(b, "device B");
  EXPECT_EQ(IdOf(b), id);
}

/// The sign-in key can't be saved, as on a full disk. The account must not be linked.
TEST_F(SessionAccounts, AreNotLinkedIfTheKeyCannotBeSaved) {
  // A directory that isn't empty takes the name of the new key file. No file can be created under
  // that name, and std::filesystem::remove can't clear the directory away either.
  std::filesystem::create_directories(a.folder.path / "sign-ins.json.new" / "in the way");
  In(a, [&] { Auth(a).LoginFacebook(true); });
  // The expected result is that nothing changes, so there is no condition to wait for, only a
  // period in which a wrong link would show.
  Wait(3);
  EXPECT_FALSE(Auth(a).isLinkedServices());
}

TEST_F(SessionAccounts, AreLinkedEvenIfTheFirstReplyIsLost) {
  int failureCount = 0;
  In(a, [&] {
    Auth(a).OnLinkFailed.Add(a.session, [&](Authtypes, const std::string&) { ++failureCount; });
    AccountClient::Instance().SetTransport([&, isHeard = false](ServiceRequest request, auto done) mutable {
      // Only the first linking request counts as lost. For other requests the left side is false,
      // so isHeard isn't touched; the first link sets it to true, and the second one finds it set.
      // The path must be read before the request is moved.
      const bool isLost = request.path.ends_with(LinkGoogleAccount::kName) && !std::exchange(isHeard, true);
      // The request still reaches the service, so the account is linked there, and only the client
      // gets an empty reply. Its repeated request therefore meets an account that is already
      // linked.
      services.QueueRequest(std::move(request),
                            [=](ServiceReply reply) { done(isLost ? ServiceReply() : reply); });
    });
    Auth(a).LoginGoogle(true);
  });
  Wait(1);
  // The answer to the repeated request must count as a success, or the player would see a failure
  // although the link exists.
  EXPECT_EQ(failureCount, 0);
  EXPECT_TRUE(Auth(a).IsLinked(Authtypes::Google));
  EXPECT_EQ(In(a, PlayFabAuthService::AuthType), Authtypes::Google);
}

/// The reply to the linking request is lost, and the game ends. The next start must still recognise the link.
TEST_F(SessionAccounts, SurviveARestartAfterALostLinkReply) {
  const std::string id = IdOf(a);
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      // Here the reply to each linking request is lost, so repeating the request can't help before
      // the restart.
      const bool isLost = request.path.ends_with(LinkGoogleAccount::kName);
      services.QueueRequest(std::move(request),
                            [=](ServiceReply reply) { done(isLost ? ServiceReply() : reply); });
    });
    Auth(a).LoginGoogle(true);
  });
  Wait(3);
  // Without a reply the client must not claim the link, although the service has made it.
  EXPECT_FALSE(Auth(a).isLinkedServices());
  // One start could find the right account by repairing what was stored, so two more starts check
  // that the repaired state lasts.
  for (int start = 0; start < 3; ++start) {
    KillProgram(a);
    StartProgram(a, "device A");
    Wait(2);
    EXPECT_EQ(IdOf(a), id);
    EXPECT_EQ(In(a, PlayFabAuthService::AuthType), Authtypes::Google);
  }
  KillProgram(a);
  // This removes the stored sign-in method but leaves sign-ins.json. It has to happen while the
  // program is stopped, so that the running game can't write its preferences back.
  std::filesystem::remove(a.folder.path / "preferences.json");
  StartProgram(a, "device A");
  EXPECT_EQ(IdOf(a), id) << "the key in the folder should open the account";
}

/// The sign-in with the provider fails. The game must not create another account, because the provider might
/// work again soon.
TEST_F(SessionAccounts, AreNotReplacedWhileTheirProviderFails) {
  const std::string id = IdOf(a);
  In(a, [&] { Auth(a).LoginGoogle(true); });
  WaitUntil([&] { return Auth(a).IsLinked(Authtypes::Google); });
  Wait(1);
  bool fails = true;
  In(a, [&] {
    // Simulates that the stored sign-in method was lost.
    Preferences::Delete("PlayFabAuthType " + *GlobalCommon::roomServerEndpoint);
    // The challenge is answered with an error from the service, not with a missing reply, so the
    // client can't treat this as a lost connection. All other requests go through, including a
    // sign-in with the device that would open another account.
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      if (fails && request.path.ends_with(GetProviderChallenge::kName))
        return done({200, R"({"errorCode":1039})"});
      services.QueueRequest(std::move(request), std::move(done));
    });
    // The reset and the sign-in run in the same step as the changes above, so the sign-in already
    // meets the missing method and the failing provider.
    a.session->Reset("");
    a.session->InitAuth(false);
  });
  Wait(3);
  EXPECT_EQ(IdOf(a), id);
  // The transport holds a reference to this flag, so the provider works again without a new
  // transport.
  fails = false;
  SignInAgain(a);
  EXPECT_EQ(IdOf(a), id);
}

/// Google opens the first account, and the device opens the second one. Even if the stored sign-in method is
/// missing or belongs to the other account, the game must open the account that was played last.
TEST_F(SessionAccounts, AreFoundWithoutTheSavedSignInMethod) {
  const std::string id = IdOf(a);
  LinkAndSwitchAccount();
  const std::string guest = IdOf(a);
  ASSERT_NE(guest, id);
  // The key contains the server's address, so each address has its own sign-in method.
  const std::string key = In(a, [] { return "PlayFabAuthType " + *GlobalCommon::roomServerEndpoint; });
  // At a new address nothing is stored under the key, which deleting the entry imitates without
  // changing the address.
  const auto useNewServerAddress = [&] { Preferences::Delete(key); };
  // returns to an earlier address of the server, for which the other account's sign-in method is stored
  const auto useOldServerAddress = [&] {
    // Stores the method that opens the wrong account: if the guest was played last, it is Google,
    // which opens the linked account, and otherwise it is the device, which opens the guest.
    Preferences::SetInt(key, static_cast<int>(IdOf(a) == guest ? Authtypes::Google : Authtypes::Silent));
    Preferences::SetText("PlayFabLastAuthType", "another name");
  };
  // Leaves the sign-in method only under a key without an address, and no list of opened accounts.
  // The value must be copied before its entry is deleted.
  const auto simulateUpdate = [&] {
    Preferences::SetInt("PlayFabAuthType", Preferences::GetInt(key));
    Preferences::Delete(key);
    Preferences::Delete(Prefs::OpenedAccounts.key);
  };
  // The order matters: the three guest cases come first, because the only switch in the loop is a
  // Google login, which leads to the linked account. It happens once, before the fourth case. A
  // guest case after that would fail at the assertion below.
  for (const auto& [last, forget] :
       {std::pair<std::string, std::function<void()>>{guest, useNewServerAddress},
        {guest, simulateUpdate},
        {guest, useOldServerAddress},
        {id, useNewServerAddress},
        {id, simulateUpdate},
        {id, useOldServerAddress}}) {
    if (IdOf(a) != last) {
      In(a, [&] { Auth(a).LoginGoogle(true); });  // this opens the first account, because it is linked
      WaitUntil([&] { return a.session->isReset; });
      SignInAgain(a);
    }
    ASSERT_EQ(IdOf(a), last);
    In(a, [&] { Auth(a).RefreshPlayerData(); });  // as the lobby does
    Wait(1);
    // The preferences are changed after the refresh and just before the program is killed, so
    // nothing that the refresh stores can undo the change.
    In(a, forget);
    KillProgram(a);
    StartProgram(a, "device A");
    EXPECT_EQ(IdOf(a), last);
  }
}

/// The device opens one account, and a provider another one. Even if one of them is banned, the game must
/// choose the last played one.
TEST_F(SessionAccounts, PreferTheLastPlayedOneDespiteABan) {
  const std::string linked = IdOf(a);
  LinkAndSwitchAccount();
  const std::string guest = IdOf(a);
  const auto restartWithoutSignInMethod = [&] {
    // Without a stored method the client has to choose between the two accounts by itself, which
    // is the choice under test.
    Preferences::Delete("PlayFabAuthType " + *GlobalCommon::roomServerEndpoint);
    a.session->Reset("");
    a.session->InitAuth(false);
  };
  AccountService& accounts = services.GetServices().GetAccountService();
  // The banned account is the one that was not played last, so the ban must not stop the player
  // from reaching the guest account.
  accounts.Ban(linked, "cheating", "Indefinite");
  In(a, restartWithoutSignInMethod);
  WaitUntil([&] { return In(a, [&] { return a.session->isFullyReady(); }); });
  EXPECT_EQ(IdOf(a), guest) << "the game should open the account that was played last";

  accounts.Ban(linked, "", "");
  // Now the last played account is the banned one. The player must learn about the ban instead of
  // landing in the other account.
  accounts.Ban(guest, "cheating", "Indefinite");
  In(a, restartWithoutSignInMethod);
  WaitUntil([&] { return a.session->banned.has_value(); });
  EXPECT_EQ(a.session->banned->reason, "cheating") << "the game must not open another account without asking";
}

TEST_F(SessionAccounts, StayOpenWhenALogoutFails) {
  const std::string id = IdOf(a);
  In(a, [&] { Auth(a).LoginGoogle(true); });
  WaitUntil([&] { return Auth(a).IsLinked(Authtypes::Google); });
  Wait(1);
  bool isServerDown = true;
  In(a, [&] {
    SetLogSink([](LogLevel, std::string_view) {});  // hides the expected messages about the failure
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      // While the server is down, each request gets an empty reply at once. The transport stays in
      // place, and the flag alone ends the outage.
      isServerDown ? done({}) : services.QueueRequest(std::move(request), std::move(done));
    });
    Auth(a).LogoutGoogle();
  });
  Wait(1);
  isServerDown = false;
  // The failed logout may not have reset the session, so the test does it and then checks that the
  // sign-in leads back to the same account.
  In(a, [&] { a.session->Reset(""); });
  SignInAgain(a);
  EXPECT_EQ(IdOf(a), id);
}

TEST_F(SessionAccounts, AreLinkedOnceDespiteRepeatedTaps) {
  int links = 0;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      // The comparison adds 1 for a linking request and 0 for any other.
      links += request.path.ends_with(LinkGoogleAccount::kName);
      services.QueueRequest(std::move(request), std::move(done));
    });
    // All three taps happen in one step, so the second login and the logout come while the first
    // login is running. Both must be ignored: the logout must not remove the link that is being
    // made.
    Auth(a).LoginGoogle(true);
    Auth(a).LoginGoogle(true);
    Auth(a).LogoutGoogle();
  });
  // A fixed wait gives a second linking request time to appear; waiting for the link alone could
  // end too early.
  Wait(3);
  EXPECT_EQ(links, 1);
  EXPECT_TRUE(Auth(a).IsLinked(Authtypes::Google));
}

/// The session expires while the game is running, and the first attempts to renew it get no reply. The client
/// must try again.
TEST_F(SessionAccounts, RenewAnExpiredSessionAfterLinking) {
  In(a, [&] { Auth(a).LoginGoogle(true); });
  WaitUntil([&] { return Auth(a).IsLinked(Authtypes::Google); });
  Wait(1);
  // The clock counts milliseconds. Twenty days are 1,728,000,000, and the 64-bit factor keeps the
  // product from overflowing an int, which would happen from 25 days on.
  now += std::int64_t{20} * 24 * 3'600 * 1'000;
  Wait(1);
  bool isAnswered = false, isLost = true;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      // Only the login that renews the session is lost. The read itself reaches the service, so
      // the client learns that its session has expired.
      if (isLost && request.path.ends_with(LoginWithGoogleAccount::kName)) return done({.status = 0});
      services.QueueRequest(std::move(request), std::move(done));
    });
    AccountReader::instance()->Reload([&] { isAnswered = true; });
  });
  Wait(1);
  isLost = false;
  // The test makes no further call here, so the answer can only come from the client's own
  // repeated attempt.
  Wait(3);
  EXPECT_TRUE(isAnswered);
  EXPECT_FALSE(a.session->isReset) << "the login wasn't refused, so the session must not restart";
}

/// If the account can't be read any more, the client must return to the title screen instead of waiting.
TEST_F(SessionAccounts, ReturnToTheTitleWhenDeletedOrBanned) {
  // Player A loses the account by deletion and player B by a ban, so the loop below covers both
  // reasons with the same steps.
  In(a, [] { AccountComponent::DeleteAccount([] {}, {}); });
  Wait(1);
  services.GetServices().GetAccountService().Ban(IdOf(b), "cheating", "Indefinite");
  for (const Player* player : {&a, &b}) {
    // Neither event reaches the running game by itself. The reset must come from the read that
    // follows.
    EXPECT_FALSE(player->session->isReset);
    In(*player, [] { AccountReader::instance()->Reload(); });
    WaitUntil([&] { return player->session->isReset; });
  }
}

/// The server's accounts were replaced by older ones, in which the device belongs to another account.
TEST_F(SessionAccounts, RestartWhenTheLoginOpensAnotherAccount) {
  const std::string other = IdOf(b);
  bool isAnswered = false;
  now += std::int64_t{20} * 24 * 3'600 * 1'000;  // the session expires
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      // Both names have eight characters, so the body keeps its length. A login for device A
      // thereby becomes one for device B and opens the account of player B.
      if (const std::size_t device = request.body.find("device A"); device != std::string::npos)
        request.body.replace(device, 8, "device B");
      services.QueueRequest(std::move(request), std::move(done));
    });
    // This call meets the expired session and makes the client sign in again. It was meant for the
    // first account, so it must not be sent once the login has opened another.
    AccountClient::Instance().Send(UpdateAvatarUrl{"picture"}, [&](const auto&) { isAnswered = true; });
  });
  WaitUntil([&] { return a.session->isReset; });
  EXPECT_FALSE(isAnswered) << "a call for one account must not change another";
  SignInAgain(a);
  EXPECT_EQ(IdOf(a), other);
  // The room client keeps an identity of its own, which must follow the change, or the player
  // would enter rooms under the old ID.
  EXPECT_EQ(In(a, [] { return RoomClient::Instance().identity->userId; }), other);
  Wait(1);
  EXPECT_FALSE(a.session->isReset) << "one restart is enough";
}

TEST_F(SessionAccounts, DropPurchasesOfThePreviousSession) {
  bool isServerDown = true, isBought = false;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      isServerDown ? done({.status = 0}) : services.QueueRequest(std::move(request), std::move(done));
    });
    // The read can't finish while the server is down, so the purchase that is queued behind it is
    // still waiting when the session is reset.
    AccountReader::instance()->Reload();
    AccountReader::instance()->RunWhenUpToDate([&] { isBought = true; });
  });
  Wait(1);
  isServerDown = false;
  In(a, [&] { a.session->Reset(""); });
  SignInAgain(a);
  // The server answers again, so a purchase that had survived the reset would have ample time to
  // run.
  Wait(10);
  EXPECT_FALSE(isBought);
}

/// The server refuses the provider's token. The client must try one new token, and then inform the player.
TEST_F(SessionAccounts, RequestOneNewTokenAfterARefusal) {
  int requestCount = 0, failureCount = 0;
  In(a, [&] { Auth(a).OnLinkFailed.Add(a.session, [&](Authtypes, const std::string&) { ++failureCount; }); });
  for (const Authtypes provider : {Authtypes::Facebook, Authtypes::Google}) {
    // The listener above is added once and serves both passes, so the counts have to start again
    // for each provider.
    requestCount = failureCount = 0;
    In(a, [&] {
      AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
        // Everything except linking goes to the service. The slash and the capital letter keep
        // paths such as "/account/UnlinkGoogleAccount" from matching.
        if (request.path.find("/Link") == std::string::npos)
          return services.QueueRequest(std::move(request), done);
        ++requestCount;
        done({200, request.path.ends_with(LinkFacebookAccount::kName) ? R"({"errorCode":1013})"
                                                                      : R"({"errorCode":1026})"});
      });
      provider == Authtypes::Facebook ? Auth(a).LoginFacebook(true) : Auth(a).LoginGoogle(true);
    });
    Wait(5);
    // The first token and one new token make two requests. A third would mean that the client
    // keeps asking, and only the second refusal may be reported.
    EXPECT_EQ(requestCount, 2);
    EXPECT_EQ(failureCount, 1);
  }
}

/// If the first requests after a sign-in fail, the client must repeat them soon, before the title screen
/// shows an alert.
TEST_F(SessionAccounts, OpenSoonAfterAShortOutage) {
  std::string requestBodies;
  bool isServerDown = true;
  In(a, [&] {
    SetLogSink([](LogLevel, std::string_view) {});  // hides the expected messages about the failure
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      // The body is recorded before the request is dropped or moved, so requests that fail are
      // included too.
      requestBodies += request.body;
      const bool isCheck = request.body.find(R"("FunctionName":"check")") != std::string::npos;
      // The sign-in itself succeeds, and only the requests that follow it fail, so the client has
      // to repeat those without starting over.
      if (isServerDown && (isCheck || request.path.ends_with(GetPlayerCombinedInfo::kName)))
        return done({.status = 0});
      services.QueueRequest(std::move(request), std::move(done));
    });
    a.session->Reset("");
    a.session->InitAuth(false);
  });
  Wait(3);
  isServerDown = false;
  // WaitUntil returns how long it waited, so this limits the delay after the server is back.
  EXPECT_LT(WaitUntil([&] { return In(a, [&] { return a.session->isFullyReady(); }); }), 5);
  EXPECT_NE(requestBodies.find("updateAfterLogin"), std::string::npos)
      << "the game should call updateAfterLogin, which counts the days";
}

TEST_F(SessionAccounts, ReceiveOnlyTheirOwnMessages) {
  std::string receivers;
  for (const Player* player : {&a, &b})
    In(*player, [&] {
      // The player is captured by value, because the loop variable changes with each pass and is
      // gone when the message arrives.
      PushService::Instance().messageReceived.Add(player->session,
                                                  [&, player](auto&) { receivers += player->device; });
    });
  services.GetRooms().GetService().SendPushMessage(IdOf(b), {"Inbox", ""});
  Wait(0.2);
  // One comparison finds a missing, a repeated and a misdirected message: if both players received
  // it, the text would be "device Adevice B" or the reverse.
  EXPECT_EQ(receivers, "device B");
}

TEST_F(SessionAccounts, CanUnlinkAllProviders) {
  In(a, [&] { Auth(a).LoginGoogle(true); });
  WaitUntil([&] { return Auth(a).IsLinked(Authtypes::Google); });
  Wait(1);
  bool done = false;
  In(a, [&] { Auth(a).UnlinkAll([&] { done = true; }); });
  WaitUntil([&] { return done; });
  EXPECT_FALSE(Auth(a).isLinkedServices());
}

TEST_F(SessionAccounts, StopUnlinkingWhenTheSessionRestarts) {
  std::string unlinkRequests;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      if (request.path.find("/Unlink") != std::string::npos) unlinkRequests += request.path;
      services.QueueRequest(std::move(request), std::move(done));
    });
    Auth(a).LoginGoogle(true);
  });
  WaitUntil([&] { return Auth(a).IsLinked(Authtypes::Google); });
  Wait(1);
  // Forgets what was sent while linking, so the comparison below covers only the requests from
  // here on.
  unlinkRequests.clear();
  bool done = false;
  In(a, [&] {
    Auth(a).authService.Unlink(Authtypes::Google);  // UnlinkAll must wait until this ends
    Auth(a).UnlinkAll([&] { done = true; });
    // The reset comes in the same step, while UnlinkAll is still waiting for the first unlinking.
    a.session->Reset("");
  });
  SignInAgain(a);
  Wait(1);
  // The request that was sent before the reset can't be taken back, but no other may follow it,
  // and the callback must not run in the new session.
  EXPECT_EQ(unlinkRequests, "/account/UnlinkGoogleAccount");
  EXPECT_FALSE(done);
}

TEST_F(SessionAccounts, KeepTheDeviceLinkIfItIsTheOnlyOne) {
  const std::string id = IdOf(a);
  std::string requestPaths;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      requestPaths += request.path;
      services.QueueRequest(std::move(request), std::move(done));
    });
    Auth(a).authService.UnlinkSilentAuth();
  });
  Wait(0.2);
  // The paths are joined without a separator, so one comparison checks the number of requests and
  // their order: the client signs in with the device before it asks to remove that link.
  EXPECT_EQ(requestPaths, "/account/LoginWithAndroidDeviceID/account/UnlinkAndroidDeviceID");
  In(a, [&] { a.session->Reset(""); });
  SignInAgain(a);
  // The device is the only way into this account, so the sign-in must still find it after the
  // attempt to unlink.
  EXPECT_EQ(IdOf(a), id);
}

TEST_F(SessionAccounts, AreDeletedForGood) {
  const std::string id = IdOf(a);
  bool done = false;
  In(a, [&] { AccountComponent::DeleteAccount([&] { done = true; }, {}); });
  WaitUntil([&] { return done; });
  In(a, [&] {
    Auth(a).LogoutAll();
    a.session->Reset("deleted");
  });
  SignInAgain(a);
  // The same device signs in again, and must get a new, registered account instead of the deleted
  // one.
  EXPECT_NE(IdOf(a), id);
  EXPECT_TRUE(In(a, [] { return PlayerData::Registered(); }));
}

TEST_F(SessionAccounts, AreDeletedEvenIfTheReplyIsLost) {
  bool done = false;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&, isHeard = false](ServiceRequest request, auto reply) mutable {
      // The function is named in the body, not in the path. As with linking, only the first such
      // request loses its reply, and the service still carries it out.
      const bool isLost = request.body.find(R"("FunctionName":"delete")") != std::string::npos &&
                          !std::exchange(isHeard, true);
      services.QueueRequest(std::move(request),
                            [=](ServiceReply answer) { reply(isLost ? ServiceReply() : answer); });
    });
    AccountComponent::DeleteAccount([&] { done = true; }, {});
  });
  Wait(1);
  // The repeated request meets an account that is already gone, and the client must count that as
  // done.
  EXPECT_TRUE(done);
}

TEST_F(SessionAccounts, IgnoreRepliesForThePreviousAccount) {
  std::function<void()> answer;
  bool isRefused = false;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
      // Holds the request back instead of sending it. The copies of the request and its callback
      // outlive this call, so the test can choose when the reply comes.
      answer = [=, this] { services.QueueRequest(request, done); };
    });
    // The request is made for the first account, then the ID changes, and only then is the request
    // answered. The reply must be refused, or one account's data would end up in another.
    Auth(a).RefreshPlayerData([&](RequestResult result) { isRefused = result != RequestResult::Succeeded; });
    *PlayFabAuthService::PlayFabId = "ANOTHER";
    answer();
  });
  Wait(0.1);
  EXPECT_TRUE(isRefused);
}

TEST_F(SessionAccounts, KeepTheirIdAfterAReset) {
  const std::string id = IdOf(a);
  std::string trace;
  In(a, [&] {
    Auth(a).OnLinkFailed.Add(a.session, [&](Authtypes provider, const std::string& reason) {
      (trace += NameOf(provider)) += " " + reason + ", ";
    });
    Auth(a).authService.InvokeLinkFailed("why");
    PlayFabAuthService::RenewRememberMeId();
    EXPECT_NE(PlayFabAuthService::RememberMeId(), "");
    AccountComponent::ResetAccount([&] { trace += "reset"; }, {});
  });
  Wait(0.2);
  // The failure is reported as "Silent" because no provider is linked, and the listener has
  // already added it when the reset of the account completes.
  EXPECT_EQ(trace, "Silent why, reset");
  In(a, [&] {
    // Even without this ID the sign-in must find the account, so the ID can't be the only way to
    // it.
    PlayFabAuthService::ClearRememberMe();
    EXPECT_EQ(PlayFabAuthService::RememberMeId(), "");
    a.session->Reset("");
  });
  SignInAgain(a);
  EXPECT_EQ(IdOf(a), id);
}

TEST_F(SessionAccounts, ReportABan) {
  services.GetServices().GetAccountService().Ban(IdOf(a), "cheating", "Indefinite");
  In(a, [&] {
    a.session->Reset("");
    a.session->InitAuth(false);
  });
  WaitUntil([&] { return a.session->banned.has_value(); });
  EXPECT_EQ(a.session->banned->reason, "cheating");
  EXPECT_EQ(a.session->banned->until, "Indefinite");
  // The data must not count as ready, or the game could go on with a banned account.
  EXPECT_FALSE(In(a, [] { return *isPlayerDataReady; }));
}

TEST_F(SessionAccounts, DoNotInheritAForcedRevision) {
  int forced = 0;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      // Counts each request that still carries the revision set below, including those of the next
      // sign-in.
      forced += request.body.find("\"SpecificRevision\":9") != std::string::npos;
      services.QueueRequest(std::move(request), std::move(done));
    });
    PlayFabCommunicator::SetOverrideRevision(9);
    Auth(a).LogoutAll();
    a.session->Reset("");
  });
  SignInAgain(a);
  EXPECT_EQ(forced, 0);
}

TEST_F(SessionAccounts, RegisterADeviceForMessagesOnce) {
  int registrationCount = 0;
  In(a, [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, auto done) {
      registrationCount += request.path.ends_with("AndroidDevicePushNotificationRegistration");
      services.QueueRequest(std::move(request), std::move(done));
    });
    Preferences::Delete("SavedDeviceToken");  // makes the client register its token again
  });
  Wait(0.2);
  // The token was registered and stored during the wait above, so these two sign-ins must find it
  // and send nothing.
  for (int start = 0; start < 2; ++start) {
    In(a, [&] { a.session->Reset(""); });
    SignInAgain(a);
    Wait(0.2);
  }
  EXPECT_EQ(registrationCount, 1);
  EXPECT_FALSE(In(a, [] { return Preferences::GetText("SavedDeviceToken"); }).empty());
}

}  // namespace
}  // namespace Viza
