#include "services/usage_limits.h"

#include <gtest/gtest.h>

#include "fixtures/no_errors.h"
#include "services/embedded_services.h"
#include "services/fair_queue.h"
#include "services/service_request.h"

namespace Viza {
namespace {

TEST(RateLimiter, LimitsTheAccountAndTheAddress) {
  RateLimiter budget({2, 10}, {3, 10});
  const RequestOrigin a{"10.0.0.1", "a"}, b{"10.0.0.1", "b"}, elsewhere{"10.0.0.2", "a"}, here{"", ""};
  EXPECT_TRUE(budget.TryUse(a, 0) && budget.TryUse(a, 0));
  EXPECT_FALSE(budget.TryUse(a, 0));
  EXPECT_FALSE(budget.TryUse(elsewhere, 0)) << "the budget of the account is used up";
  EXPECT_TRUE(budget.TryUse(b, 0));
  EXPECT_FALSE(budget.TryUse(b, 0)) << "the budget of the address is used up";
  EXPECT_TRUE(budget.TryUse(b, 10));
  for (int i = 0; i < 100; ++i)
    EXPECT_TRUE(budget.TryUse(here, 0)) << "there should be no limit within the server's own process";
}

TEST(RateLimiter, RecoversAfterTheClockIsSetBack) {
  RateLimiter budget({2, 10}, {2, 10});
  const RequestOrigin a{"10.0.0.1", "a"};
  EXPECT_TRUE(budget.TryUse(a, 5'000) && budget.TryUse(a, 5'000));
  EXPECT_FALSE(budget.TryUse(a, 1'000));
  EXPECT_FALSE(budget.TryUse(a, 1'009));
  EXPECT_TRUE(budget.TryUse(a, 1'010));
}

/// 75 players with the same network address start at the same time and play for two hours. None of them may
/// exceed a budget.
TEST(UsageLimits, SufficeForASchoolWithOneAddress) {
  UsageLimits usageLimits;
  const struct {
    const char* what;
    RateLimiter& budget;
    int atOnce, thenEvery;  // `thenEvery` is in seconds
  } habits[] = {{"calls", usageLimits.requests, 200, 2},
                {"calls before the login", usageLimits.requestsWithoutAccount, 150, 120},
                {"rooms", usageLimits.roomEntries, 20, 10},
                {"clans' chats", usageLimits.chatSubscriptions, 10, 60},
                {"accounts", usageLimits.newAccounts, 1, 7'200},
                {"wrong passwords", usageLimits.wrongPasswords, 0, 1'800},
                {"reports", usageLimits.reportedEvents, 1, 25},
                {"friends' rooms", usageLimits.friendsRooms, 5, 120},
                {"mistyped codes", usageLimits.wrongCodes, 0, 600},
                {"requests for a bot to return", usageLimits.botReturnRequests, 0, 600},
                {"matches missed because of a bad connection", usageLimits.missedMatches, 1, 1'800},
                {"chat messages", usageLimits.chatTexts, 1, 10}};
  for (const auto& habit : habits)
    for (std::int64_t second = 0; second < 7'200; ++second)
      for (int pupil = 0; pupil < 75; ++pupil)
        for (int i = second == 0 ? habit.atOnce
                                 : (second + pupil * habit.thenEvery / 75) % habit.thenEvery == 0;
             i > 0; --i)
          ASSERT_TRUE(habit.budget.TryUse({"10.0.0.1", std::to_string(pupil)}, 1 + second))
              << habit.what << " after " << second << " s";
}

/// One player uses the server as much as the budgets allow for an hour. Another player with the same network
/// address must still be able to use it.
TEST(UsageLimits, OnePlayerCannotUseUpTheSharedBudget) {
  UsageLimits usageLimits;
  for (RateLimiter* budget : {&usageLimits.requests, &usageLimits.roomEntries, &usageLimits.chatSubscriptions,
                              &usageLimits.wrongPasswords, &usageLimits.reportedEvents,
                              &usageLimits.friendsRooms, &usageLimits.wrongCodes, &usageLimits.missedMatches,
                              &usageLimits.botReturnRequests, &usageLimits.chatTexts}) {
    for (std::int64_t second = 1; second < 3'600; ++second)
      while (budget->TryUse({"10.0.0.1", "greedy"}, second)) {
      }
    EXPECT_TRUE(budget->TryUse({"10.0.0.1", "another"}, 3'600));
  }
}

TEST(UsageLimits, RefundAFailedTransaction) {
  UsageLimits usageLimits;
  const RequestOrigin who{"10.0.0.1", "a"};
  usageLimits.quickDuels = RateLimiter({1, 60}, {1, 60});
  for (int retry = 0; retry < 10; ++retry) {
    EXPECT_TRUE(usageLimits.TryUseInTransaction(usageLimits.quickDuels, who, retry));
    usageLimits.OnTransactionEnd(false);
  }
  EXPECT_TRUE(usageLimits.TryUseInTransaction(usageLimits.quickDuels, who, 10));
  usageLimits.OnTransactionEnd(true);
  usageLimits.OnTransactionEnd(false);  // a later transaction fails, which must not refund the budget
  EXPECT_FALSE(usageLimits.TryUseInTransaction(usageLimits.quickDuels, who, 10));
}

/// The player's connection breaks every six seconds. Each time, they leave an opponent waiting and sign in
/// again. Their budgets must be sufficient for this.
TEST(UsageLimits, SufficeForTenReconnectionsInAMinute) {
  UsageLimits usageLimits;
  const RequestOrigin who{"10.0.0.1", "a"};
  for (std::int64_t second = 0; second < 60; second += 6) {
    EXPECT_TRUE(usageLimits.requests.TryUse(who, second, 60));
    EXPECT_TRUE(usageLimits.roomEntries.TryUse(who, second, 3));
    EXPECT_TRUE(usageLimits.chatSubscriptions.TryUse(who, second));
    EXPECT_TRUE(usageLimits.missedMatches.TryUse(who, second));
  }
  EXPECT_FALSE(usageLimits.missedMatches.IsUsedUp(who, 60))
      << "the player should still be matched with other people";
}

TEST(Quota, ReleasedReservationsAreAvailableAgain) {
  Quota stock(10, 15);
  auto second = stock.MakeReservation("10.0.0.1"), other = stock.MakeReservation("10.0.0.2");
  Quota::Reservation first;
  first = stock.MakeReservation("10.0.0.1");  // tests the move assignment, which rooms use
  EXPECT_TRUE(first.TryReserve(6));
  EXPECT_FALSE(second.TryReserve(6)) << "the limit for this address is reached";
  EXPECT_TRUE(second.TryReserve(4));
  EXPECT_FALSE(other.TryReserve(6)) << "the limit for all addresses is reached";
  second = {};
  EXPECT_TRUE(other.TryReserve(6));
  first.Release(5);
  EXPECT_TRUE(stock.MakeReservation("10.0.0.1").TryReserve(8));
  EXPECT_TRUE(stock.MakeReservation("").TryReserve(1'000));
}

TEST(FairQueue, AlternatesBetweenSenders) {
  FairQueue<int> turns;
  for (int i = 1; i <= 5; ++i) turns.Add("busy", i);
  turns.Add("a", 10);
  std::vector<int> order{turns.TakeNext()};
  turns.Add("b", 20);
  while (!turns.IsEmpty()) order.push_back(turns.TakeNext());
  EXPECT_EQ(order, (std::vector{1, 10, 2, 20, 3, 4, 5}));
}

TEST(EmbeddedServices, AlternateAddressesAndLimitTheirPages) {
  EmbeddedServices services({.log = NoErrors()});
  std::string order;
  int shown = 0;
  for (const std::string address : {"1", "1", "1", "2"})
    services.QueueRequest({.path = std::string(kDecksPagePath), .callerNetworkId = address},
                          [&, address](const ServiceReply&) { order += address; });
  services.Step(0, 1'700'000'000);
  EXPECT_EQ(order, "1211");
  for (int i = 0; i < 50; ++i)
    services.QueueRequest({.path = std::string(kDecksPagePath), .callerNetworkId = "3"},
                          [&](const ServiceReply& reply) { shown += reply.status == 200; });
  services.Step(20, 1'700'000'000);
  EXPECT_EQ(shown, 10);
}

/// Tests the budgets for HTTP requests: of each account, of each address, and of requests without a session.
TEST(Services, LimitHttpRequestsPerAccountAndAddress) {
  constexpr std::int64_t kNow = 1'700'000'000;
  Services services({.log = NoErrors()});
  const auto signIn = [&](const std::string& name) {
    const std::string body = R"({"CustomId":")" + name + R"(","CreateAccount":true})";
    const ServiceReply reply = services.Handle({"/account/LoginWithCustomID", "", body}, kNow);
    const std::string mark = R"("SessionTicket":")";
    const std::size_t begin = reply.body.find(mark) + mark.size();
    return reply.body.substr(begin, reply.body.find('"', begin) - begin);
  };
  const std::string a = signIn("a"), b = signIn("b"), c = signIn("c");
  const auto isRefused = [&](const std::string& path, const std::string& ticket, const std::string& address) {
    return services.Handle({.path = path, .ticket = ticket, .callerNetworkId = address}, kNow).status == 429;
  };
  UsageLimits& usageLimits = services.GetUsageLimits();
  for (const std::string path :
       {"/account/GetPlayerCombinedInfo", "/account/ExecuteCloudScript", "/rooms/getroomname", "/rooms/clan",
        "/play/bot-deck", "/play/ai-play/play", "/content/version/version_info", "/popular-decks"}) {
    usageLimits.requests = RateLimiter({1, 60}, {2, 60});
    usageLimits.requestsWithoutAccount = RateLimiter({1, 60}, {1, 60});
    EXPECT_FALSE(isRefused(path, a, "1")) << path;
    EXPECT_TRUE(isRefused(path, a, "2")) << path << " has no budget for its caller";
    EXPECT_FALSE(isRefused(path, b, "1")) << path;
    EXPECT_TRUE(isRefused(path, c, "1")) << path << " has no budget for an address";
    EXPECT_FALSE(isRefused(path, "", "1")) << path << ": this is the first request without a session";
    EXPECT_TRUE(isRefused(path, "made up", "1")) << path << " has no budget for strangers";
  }
}

/// Tests the budgets for entering rooms, for the clans' chats, and for the texts in them.
TEST(Services, LimitRoomsAndChatPerAccountAndAddress) {
  Services services({.log = NoErrors()});
  RoomServiceHost host =
      services.MakeRoomServiceHost([] { return 1; }, [](int) { return std::string("10.0.0.1"); });
  host.isValidUser = [](auto&, auto&) { return true; };
  host.chat.members = [](auto&) { return std::vector<ClanMember>{{.MasterId = "a"}}; };
  RoomService rooms(host, [](auto&&...) {});
  const auto toRooms = [](const auto& ask) {
    Bytes message;
    WriteRoomMessage<ToServer::Any>(ask, message);
    return message;
  };
  const auto toChat = [](const auto& ask) {
    Bytes message;
    WriteRoomMessage<ChatToServer::Any>(ask, message);
    message.insert(message.begin(), kChatMessagePrefix);
    return message;
  };
  rooms.Receive(1, toRooms(ToServer::Hello{"a", ""}), 1);
  rooms.Receive(2, toChat(ChatToServer::Hello{"a", ""}), 1);
  UsageLimits& usageLimits = services.GetUsageLimits();
  const struct {
    const char* what;
    RateLimiter& budget;
    int connection;
    Bytes message;
  } doors[] = {
      {"rooms", usageLimits.roomEntries, 1, toRooms(ToServer::Enter{EnterMode::Join, "kr-1-GB-7", {}})},
      {"clans' chats", usageLimits.chatSubscriptions, 2, toChat(ChatToServer::Subscribe{"Larks"})},
      {"texts", usageLimits.chatTexts, 2, toChat(ChatToServer::Publish{"Larks", "hello", false})}};
  for (const auto& door : doors) {
    door.budget = RateLimiter({1, 60}, {1, 60});
    rooms.Receive(door.connection, door.message, 1);
    EXPECT_TRUE(door.budget.IsUsedUp({"", "a"}, 1)) << door.what << " have no budget for their caller";
    EXPECT_TRUE(door.budget.IsUsedUp({"10.0.0.1", ""}, 1)) << door.what << " have no budget for an address";
  }
}

TEST(RoomService, LimitsTheRoomsToTheAvailableMemory) {
  Quota memory(1 << 20, 1 << 20);
  int entered = 0;
  RoomService rooms({.isValidUser = [](auto&, auto&) { return true; },
                     .makeMemoryReservation = [&](auto&) { return memory.MakeReservation("10.0.0.1"); }},
                    [&](int, const Bytes& message, Delivery) {
                      ToClient::Any news;
                      entered +=
                          ReadRoomMessage(message, news) && std::holds_alternative<ToClient::Entered>(news);
                    });
  for (int i = 0; i < 10; ++i) {
    const std::string name = std::to_string(i);
    Bytes hello, enter;
    WriteRoomMessage<ToServer::Any>(ToServer::Hello{name, "token"}, hello);
    WriteRoomMessage<ToServer::Any>(ToServer::Enter{EnterMode::Create, name, {}}, enter);
    rooms.Receive(i, hello, 1);
    rooms.Receive(i, enter, 1);
  }
  EXPECT_EQ(entered, 2);
}

/// Empty texts take little space in a message, but much more in the server's memory. The limit must apply to
/// the memory.
TEST(RoomService, CountsTheMemoryThatObjectsTake) {
  constexpr std::int64_t kMost = 1 << 20;
  Quota memory(kMost, kMost);
  std::uint32_t first = 0;
  int made = 100;
  RoomService rooms({.isValidUser = [](auto&, auto&) { return true; },
                     .makeMemoryReservation = [&](auto&) { return memory.MakeReservation("10.0.0.1"); }},
                    [&](int, const Bytes& message, Delivery) {
                      ToClient::Any news;
                      ReadRoomMessage(message, news);
                      if (const auto* entered = std::get_if<ToClient::Entered>(&news))
                        first = entered->firstNumber;
                      made -= std::holds_alternative<ToClient::Destroyed>(news);
                    });
  const auto say = [&](const auto& ask) {
    Bytes message;
    WriteRoomMessage<ToServer::Any>(ask, message);
    rooms.Receive(1, message, 1);
  };
  say(ToServer::Hello{"a", "token"});
  say(ToServer::Enter{EnterMode::Create, "kr-1-GB-7", {}});
  const RoomTexts texts(900);
  for (std::uint32_t i = 0; i < 100; ++i) say(ToServer::Instantiate{first + i, 0, "x", {texts}});
  EXPECT_GT(made, 0);
  EXPECT_LT(made * static_cast<std::int64_t>(texts.size() * sizeof texts[0]), kMost);
}

}  // namespace
}  // namespace Viza
