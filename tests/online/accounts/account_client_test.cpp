#include "online/accounts/account_client.h"

#include "worlds/one_world.h"

namespace Viza {
namespace {

class AccountClientTest : public OneWorld {
 protected:
  /// How a login ends when the service answers like this.
  std::string Outcome(const ServiceReply& reply) {
    AccountClient& client = AccountClient::Instance();
    client.SetTransport([&](const ServiceRequest&, const auto& done) { done(reply); });
    std::string outcome;
    client.Send(
        LoginWithCustomID{.CustomId = "me"}, [&](const LoginResult&) { outcome += "signed in"; },
        [&](const AccountError& error) { outcome += NameOf(error.Error); });
    EXPECT_EQ(outcome, "") << "never inside the call";
    Frames();
    return outcome;
  }
};

TEST_F(AccountClientTest, OnlyAWholeAnswerCountsAsSuccess) {
  EXPECT_EQ(Outcome({200, R"({"errorCode":0,"data":{"PlayFabId":"A","SessionTicket":"t"}})"}), "signed in");
  EXPECT_EQ(Outcome({200, R"({"errorCode":1002})"}), "AccountBanned");
  EXPECT_EQ(Outcome({0, ""}), "ConnectionError");
  EXPECT_EQ(Outcome({200, "<html>"}), "ConnectionError");
  EXPECT_EQ(Outcome({500, "{}"}), "ConnectionError") << "nothing of it was kept";
}

}  // namespace
}  // namespace Viza
