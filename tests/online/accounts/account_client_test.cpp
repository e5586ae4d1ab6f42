#include "online/accounts/account_client.h"

#include "fixtures/login_reply.h"
#include "fixtures/one_world.h"
#include "online/protocol_version.h"

namespace Viza {
namespace {

class AccountClientTest : public OneWorld {
 protected:
  /// Returns how a sign-in ends if the server sends this reply.
  std::string SignInOutcome(const ServiceReply& reply) {
    AccountClient& client = AccountClient::Instance();
    client.SetTransport([&](const ServiceRequest&, const auto& done) { done(reply); });
    std::string outcome;
    client.Send(
        LoginWithCustomID{.CustomId = "me"}, [&](const LoginResult&) { outcome += "signed in"; },
        [&](const AccountError& error) { outcome += NameOf(error.Error); });
    EXPECT_EQ(outcome, "") << "the callbacks must not run during the call";
    for (int i = 0; i < 50 * 21 && outcome.empty(); ++i) RunFrames();
    return outcome;
  }
};

TEST_F(AccountClientTest, AcceptsOnlyCompleteReplies) {
  EXPECT_EQ(SignInOutcome({200, MakeLoginReply()}), "signed in");
  EXPECT_EQ(SignInOutcome({200, R"({"errorCode":0,"data":{"SessionTicket":"t"}})"}), "ServerOutdated")
      << "very old servers don't send this number";
  EXPECT_EQ(SignInOutcome({200, R"({"errorCode":1002})"}), "AccountBanned");
  EXPECT_EQ(SignInOutcome({0, ""}), "ConnectionError");
  EXPECT_EQ(SignInOutcome({200, "<html>"}), "ConnectionError");
  EXPECT_EQ(SignInOutcome({500, "{}"}), "ConnectionError")
      << "the server has stored nothing, so the request can be repeated";
}

TEST_F(AccountClientTest, ReportsADifferentProtocolVersion) {
  AccountClient& client = AccountClient::Instance();
  for (const auto& [server, error] : {std::pair{kProtocolVersion - 1, AccountErrorCode::ServerOutdated},
                                      std::pair{kProtocolVersion + 1, AccountErrorCode::UpdateDue}}) {
    EXPECT_EQ(SignInOutcome({200, MakeLoginReply()}), "signed in");
    client.SetTransport([&](const ServiceRequest&, const auto& done) {
      done({200, R"({"errorCode":11,"conversation":)" + std::to_string(server) + "}"});
    });
    client.Send(ListMembership{});
    RunFrames(2);
    EXPECT_EQ(client.LoginOrServiceError(), error);
  }
}

TEST_F(AccountClientTest, SetsTheClockFromAnyReply) {
  SignInOutcome({200, R"({"errorCode":1002,"time":1699990000})"});
  EXPECT_LE(world.GetClock().UnixSeconds() - 1'699'990'000, 1);
  SignInOutcome({200, R"({"errorCode":1002})"});
  EXPECT_LE(world.GetClock().UnixSeconds() - 1'699'990'000, 1)
      << "a reply without a time must not change the clock";
}

/// The reply arrived before the machine fell asleep, and is only read hours later. The time in it is
/// outdated, so the clock must ignore it.
TEST_F(AccountClientTest, IgnoresTheTimeInAReplyFromBeforeASleep) {
  std::function<void(ServiceReply)> answer;
  AccountClient::Instance().SetTransport([&](const ServiceRequest&, auto done) { answer = std::move(done); });
  AccountClient::Instance().Send(LoginWithCustomID{.CustomId = "me"});
  answer({200, R"({"errorCode":1002,"time":)" + std::to_string(world.GetClock().UnixSeconds()) + "}"});
  const std::int32_t morning = world.GetClock().UnixSeconds() + 8 * 3'600;
  world.GetClock().SetUnixSeconds(morning);
  RunFrames();
  EXPECT_EQ(world.GetClock().UnixSeconds(), morning);
}

TEST_F(AccountClientTest, SignsInAgainWhenTheSessionExpires) {
  AccountClient& client = AccountClient::Instance();
  int sessions = 0;
  std::string asked;
  client.SetTransport([&](const ServiceRequest& request, const auto& done) {
    asked += request.path.substr(std::string("/account/").size()) + ":" + request.ticket + " ";
    if (request.ticket.empty()) return done({200, MakeLoginReply(std::to_string(++sessions))});
    const bool isOver = request.ticket != "2";
    done({200, isOver ? R"({"errorCode":2})" : R"({"errorCode":0,"data":{}})"});
  });
  client.Send(LoginWithCustomID{.CustomId = "me", .CreateAccount = true});
  RunFrames(2);
  int answered = 0;
  for (int i = 0; i < 2; ++i)
    client.Send(
        ListMembership{}, [&](const auto&) { ++answered; },
        [](const AccountError& error) { ADD_FAILURE() << error.GenerateErrorReport(); });
  RunFrames(6);
  EXPECT_EQ(answered, 2);
  EXPECT_EQ(asked,
            "LoginWithCustomID: ListMembership:1 ListMembership:1 LoginWithCustomID: ListMembership:2 "
            "ListMembership:2 ");
}

/// A signed-in player who gets no replies while `isServerSilent` is set.
class AccountClientRetryTest : public OneWorld {
 protected:
  AccountClientRetryTest() {
    client.SetTransport([this](const ServiceRequest& request, const auto& done) {
      const bool isLogin = request.path.find("Login") != std::string::npos;
      if (!isLogin) requests.push_back(request);
      done(isServerSilent ? ServiceReply() : ServiceReply{200, isLogin ? MakeLoginReply() : MakeReply("{}")});
    });
    client.Send(LoginWithCustomID{.CustomId = "me"});
    RunFrames(2);
  }
  void SetPicture(const std::string& picture) {
    client.Send(
        UpdateAvatarUrl{picture}, [=, this](const auto&) { results += picture + " "; },
        [=, this](const AccountError& error) {
          results += picture + ":" + std::string(NameOf(error.Error)) + " ";
        });
  }
  void Wait(int seconds) { RunFrames(50 * seconds); }

  AccountClient& client = AccountClient::Instance();
  bool isServerSilent = false;
  std::vector<ServiceRequest> requests;
  std::string results;
};

TEST_F(AccountClientRetryTest, RetriesCallsInOrder) {
  isServerSilent = true;
  SetPicture("old");
  RunFrames(2);
  SetPicture("new");
  Wait(18);
  EXPECT_EQ(results, "");
  for (const ServiceRequest& request : requests) {
    EXPECT_EQ(request.body, requests[0].body) << "the newer choice should wait for the older one";
    EXPECT_EQ(request.query, requests[0].query) << "a repeated call should keep its id";
  }
  isServerSilent = false;
  Wait(1);
  EXPECT_EQ(results, "old new ");
  EXPECT_NE(requests.back().query, requests[0].query) << "another call should have another id";
}

TEST_F(AccountClientRetryTest, FailsCallsAfterTwentySeconds) {
  isServerSilent = true;
  SetPicture("a");
  Wait(5);
  SetPicture("b");
  Wait(14);
  EXPECT_EQ(results, "");
  Wait(2);
  EXPECT_EQ(results, "a:ConnectionError ");
  Wait(5);
  EXPECT_EQ(results, "a:ConnectionError b:ConnectionError ");
}

/// A call isn't repeated after a long sleep: the server may have forgotten that it has already executed the
/// call, and would execute it again.
TEST_F(AccountClientRetryTest, DoesNotRetryAfterASleep) {
  isServerSilent = true;
  SetPicture("a");
  RunFrames(2);
  world.GetClock().SetUnixSeconds(world.GetClock().UnixSeconds() + 3'600);
  isServerSilent = false;
  Wait(1);
  EXPECT_EQ(results, "a:ConnectionError ");
  EXPECT_EQ(requests.size(), 1u);
}

TEST_F(AccountClientRetryTest, DoesNotRetryCallsOfAnEarlierSession) {
  isServerSilent = true;
  SetPicture("a");
  RunFrames(2);
  client.BeginSession();
  RunFrames(2);
  EXPECT_EQ(results, "a:ConnectionError ");
}

/// The request for the whole account waits for earlier calls. Otherwise its data could be older than a
/// purchase that is still pending, and undo it in the game.
TEST_F(AccountClientTest, ReadsTheAccountAfterPendingCalls) {
  AccountClient& client = AccountClient::Instance();
  std::vector<std::function<void(ServiceReply)>> open;
  client.SetTransport([&](const ServiceRequest&, const auto& done) { open.push_back(done); });
  client.Send(LoginWithCustomID{.CustomId = "me"});
  open.at(0)({200, MakeLoginReply()});
  RunFrames(2);
  client.Send(UpdateAvatarUrl{"a"});
  client.Send(GetPlayerCombinedInfo{});
  RunFrames(50);
  ASSERT_EQ(open.size(), 2u);
  open.at(1)({200, MakeReply("{}")});
  RunFrames(2);
  EXPECT_EQ(open.size(), 3u);
}

/// A call can wait for the reply to the previous one. When the program ends, it must be sent at once.
TEST_F(AccountClientTest, SendsWaitingCallsWhenTheProgramEnds) {
  AccountClient& client = AccountClient::Instance();
  std::vector<std::function<void(ServiceReply)>> open;
  client.SetTransport([&](const ServiceRequest&, const auto& done) { open.push_back(done); });
  client.Send(LoginWithCustomID{.CustomId = "me"});
  open.at(0)({200, MakeLoginReply()});
  RunFrames(2);
  for (const char* picture : {"a", "b"}) {
    client.Send(UpdateAvatarUrl{picture});
    RunFrames(10);
  }
  EXPECT_EQ(open.size(), 2u);
  client.SendWaitingCalls();
  EXPECT_EQ(open.size(), 3u);
}

/// The game has restarted, and another player has signed in. Calls of the first player must not be repeated.
TEST_F(AccountClientTest, DoesNotRetryCallsForAnotherAccount) {
  AccountClient& client = AccountClient::Instance();
  std::vector<std::pair<std::string, std::function<void(ServiceReply)>>> asked;
  client.SetTransport(
      [&](const ServiceRequest& request, const auto& done) { asked.emplace_back(request.ticket, done); });
  const auto signIn = [&](const std::string& ticket) {
    client.Send(LoginWithCustomID{.CustomId = ticket});
    asked.back().second({200, MakeLoginReply(ticket)});
    RunFrames(2);
  };
  signIn("a");
  AccountErrorCode error{};
  client.Send(
      ListMembership{}, [](const auto&) { ADD_FAILURE(); },
      [&](const AccountError& failure) { error = failure.Error; });
  const auto old = asked.back().second;
  client.BeginSession();
  signIn("b");
  old({200, R"({"errorCode":2})"});
  RunFrames(3);
  EXPECT_EQ(error, AccountErrorCode::NotSignedIn);
  EXPECT_EQ(asked.size(), 3u);
  EXPECT_EQ(client.SessionTicket(), "b");
}

/// Calls of the previous session are still waiting for replies. The new session must not wait for them.
TEST_F(AccountClientTest, ANewSessionDoesNotWaitForOldCalls) {
  AccountClient& client = AccountClient::Instance();
  std::vector<std::function<void(ServiceReply)>> open;
  client.SetTransport([&](const ServiceRequest&, const auto& done) { open.push_back(done); });
  const auto answer = [&](std::size_t call, const std::string& data) {
    open.at(call)({200, MakeReply(data)});
    RunFrames(2);
  };
  std::string callbacks;
  const auto signIn = [&](const std::string& name) {
    client.Send(LoginWithCustomID{.CustomId = name},
                [&callbacks, name](const LoginResult&) { callbacks += name; });
  };
  signIn("a");
  answer(0, R"({"SessionTicket":"a"})");
  client.Send(ListMembership{}, [&](const auto&) { callbacks += " late"; });
  signIn("b");
  client.BeginSession();
  signIn("c");
  client.Send(LoginWithCustomID{.CustomId = "d"});
  answer(4, R"({"SessionTicket":"d"})");
  EXPECT_EQ(callbacks, "a") << "replies should be handled in the order of the calls";
  answer(3, R"({"SessionTicket":"c"})");
  EXPECT_EQ(callbacks, "ac");
  answer(2, R"({"SessionTicket":"b"})");
  EXPECT_EQ(callbacks, "ac") << "replies should be handled in the order of the calls";
  answer(1, "{}");
  EXPECT_EQ(callbacks, "ac lateb");
  EXPECT_EQ(client.SessionTicket(), "d") << "the reply to an earlier login must not replace the session";
}

}  // namespace
}  // namespace Viza
