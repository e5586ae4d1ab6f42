/*
 * Moves the fixture's time on by days and checks which accounts still exist. Deletion happens
 * while another account is created, so a test signs in a new device after each jump and only then
 * probes the old ones. The last test counts how many accounts one address can create.
 */
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/quests/quest_kinds.h"
#include "services/one_player.h"
#include "services/udp_server.h"

namespace Viza {
namespace {

constexpr std::int64_t kDay = 24 * 3'600;

class UnusedAccountsTest : public OnePlayer {
 protected:
  bool TrySignIn(const std::string& device) {
    // Without CreateAccount, a deleted account gives an empty ticket instead of being created
    // anew.
    return !SendRequest(LoginWithCustomID{.CustomId = device}).SessionTicket.empty();
  }
  /// Signs in from this address, and creates the account if there is none. Returns whether that was possible.
  bool TryCreateAccount(const std::string& device, const std::string& address) {
    const LoginWithCustomID login{.CustomId = device, .CreateAccount = true};
    const auto reply =
        services.Handle({"/account/LoginWithCustomID", "", WriteJson(login), {}, address}, now);
    return ReadJson<AccountReply>(reply.body)->errorCode == 0;
  }
};

TEST_F(UnusedAccountsTest, AreDeletedWithoutAGame) {
  for (const char* device : {"idle", "named", "player", "buyer", "linked"}) SignIn(device);
  // The loop above ended with another device, and Write has no parameter for the player, so each
  // account is signed in again before its data is written.
  SignIn("named");
  Write(PlayerDataKey::player, PlayerData_Player{.nickname = "Ann"});
  SignIn("player");
  Write(PlayerDataKey::player, PlayerData_Player{.nickname = "Ben", .lose = 1});
  SignIn("buyer");
  PlayerGameProgress progress;
  progress.Set(ProgressType::ConsumeCoin, 100);
  Write(PlayerDataKey::gameProgress, progress);
  SignIn("linked");
  SendRequest(AddUsernamePassword{.Username = "ada", .Email = "a@b", .Password = "secret"});
  now += 31 * kDay;
  // Creating an account also deletes some unused ones.
  for (const char* device : {"another", "a third"}) SignIn(device);
  EXPECT_FALSE(TrySignIn("idle") || TrySignIn("named"));
  EXPECT_FALSE(TrySignIn("linked")) << "a program can link several logins, too";
  EXPECT_TRUE(TrySignIn("player") && TrySignIn("buyer"));
}

TEST_F(UnusedAccountsTest, StayForAMonthAfterTheLastVisit) {
  SignIn("visitor");
  now += 20 * kDay;
  SignIn("visitor");
  Call("updateAfterLogin");
  now += 20 * kDay;
  SignIn("another");
  EXPECT_TRUE(TrySignIn("visitor"));
  now += 11 * kDay;
  // Now 31 days have passed since updateAfterLogin on day 20. The successful sign-in on day 40
  // didn't prolong the account's life, because signing in alone is no visit.
  SignIn("a third");
  EXPECT_FALSE(TrySignIn("visitor"));
}

TEST_F(UnusedAccountsTest, StayWhileTheirGameIsOpen) {
  SignIn("open");
  Call("updateAfterLogin");
  now += 20 * kDay;
  SignIn("open");  // the client renews its session
  // This request alone counts as use: on day 40, updateAfterLogin is 40 days old, but updateInbox
  // only 20.
  Call("updateInbox");
  now += 20 * kDay;
  SignIn("another");
  EXPECT_TRUE(TrySignIn("open")) << "the account is in use and must be kept";
}

TEST_F(UnusedAccountsTest, AreLimitedPerAddress) {
  int createdCount = 0;
  // The bound of 1,000 ends the loop even if nothing limits the address.
  while (createdCount < 1'000 && TryCreateAccount("device " + std::to_string(createdCount), "10.0.0.1"))
    ++createdCount;
  EXPECT_EQ(createdCount, 300);
  EXPECT_GE(createdCount, UdpServer::kMaxClientsPerAddress / 2) << "all players of a school can be new";
  EXPECT_TRUE(TryCreateAccount("device 0", "10.0.0.1")) << "this account already exists";
  EXPECT_TRUE(TryCreateAccount("somebody else's", "10.0.0.2"));
  // Time is in seconds, so after five minutes the address has room for at least one more account.
  now += 300;
  EXPECT_TRUE(TryCreateAccount("the next", "10.0.0.1"));
}

}  // namespace
}  // namespace Viza
