#include "services/usage_limits.h"

#include <gtest/gtest.h>

#include "fixtures/no_errors.h"
#include "fixtures/test_room_host.h"
#include "services/embedded_services.h"
#include "services/fair_queue.h"
#include "services/service_request.h"

namespace Viza {
namespace {

TEST(RateLimiter, LimitsTheAccountAndTheAddress) {
  RateLimiter limiter({2, 10}, {3, 10});
  const RequestOrigin a{"10.0.0.1", "a"}, b{"10.0.0.1", "b"}, otherAddress{"10.0.0.2", "a"},
      sameProcess{"", ""};
  EXPECT_TRUE(limiter.TryUse(a, 0) && limiter.TryUse(a, 0));
  EXPECT_FALSE(limiter.TryUse(a, 0));
  EXPECT_FALSE(limiter.TryUse(otherAddress, 0)) << "the limit of the account is reached";
  EXPECT_TRUE(limiter.TryUse(b, 0));
  EXPECT_FALSE(limiter.TryUse(b, 0)) << "the limit of the address is reached";
  EXPECT_TRUE(limiter.TryUse(b, 10));
  for (int i = 0; i < 100; ++i)
    EXPECT_TRUE(limiter.TryUse(sameProcess, 0)) << "there should be no limit within the server's own process";
}

TEST(RateLimiter, RecoversAfterTheClockIsSetBack) {
  RateLimiter limiter({2, 10}, {2, 10});
  const RequestOrigin a{"10.0.0.1", "a"};
  EXPECT_TRUE(limiter.TryUse(a, 5'000) && limiter.TryUse(a, 5'000));
  EXPECT_FALSE(limiter.TryUse(a, 1'000));
  EXPECT_FALSE(limiter.TryUse(a, 1'009));
  EXPECT_TRUE(limiter.TryUse(a, 1'010));
}

/// Callers that refuse a request after IsUsedUp never call Use, so IsUsedUp must notice the change itself.
TEST(RateLimiter, RecoversAfterTheClockIsSetBackWithoutFurtherUse) {
  RateLimiter limiter({2, 10}, {2, 10});
  const RequestOrigin a{"10.0.0.1", "a"};
  limiter.Use(a, 5'000, 2);
  EXPECT_TRUE(limiter.IsUsedUp(a, 1'000));
  EXPECT_TRUE(limiter.IsUsedUp(a, 1'009));
  EXPECT_FALSE(limiter.IsUsedUp(a, 1'010));
}

/// 75 players with the same network address start at the same time and play for two hours. None of them may
/// exceed a limit.
TEST(UsageLimits, SufficeForASchoolWithOneAddress) {
  UsageLimits usageLimits;
  const struct {
    const char* what;
    RateLimiter& limiter;
    int initialRequests, intervalSeconds;
  } usages[] = {{"calls", usageLimits.requests, 200, 2},
                {"calls before the login", usageLimits.requestsWithoutAccount, 150, 120},
                {"rooms", usageLimits.roomEntries, 20, 10},
                {"clans' chats", usageLimits.chatSubscriptions, 10, 60},
                {"accounts", usageLimits.newAccounts, 1, 7'200},
                {"reports", usageLimits.reportedEvents, 1, 25},
                {"friends' rooms", usageLimits.friendsRooms, 5, 120},
                {"mistyped codes", usageLimits.furtherWrongCodes, 0, 600},
                {"requests for a bot to return", usageLimits.botReturnRequests, 0, 600},
                {"matches missed because of a bad connection", usageLimits.missedMatches, 1, 1'800},
                {"chat messages", usageLimits.chatKilobytes, 1, 10}};
  for (const auto& usage : usages)
    for (std::int64_t second = 0; second < 7'200; ++second)
      for (int player = 0; player < 75; ++player)
        for (int i = second == 0
                         ? usage.initialRequests
                         : (second + player * usage.intervalSeconds / 75) % usage.intervalSeconds == 0;
             i > 0; --i)
          ASSERT_TRUE(usage.limiter.TryUse({"10.0.0.1", std::to_string(player)}, 1 + second))
              << usage.what << " after " << second << " s";
}

/// One player uses the server as much as the budgets allow for an hour. Another player with the same network
/// address must still be able to use it.
TEST(UsageLimits, OnePlayerCannotUseUpTheSharedBudget) {
  UsageLimits usageLimits;
  for (RateLimiter* limiter :
       {&usageLimits.requests, &usageLimits.roomEntries, &usageLimits.chatSubscriptions,
        &usageLimits.reportedEvents, &usageLimits.friendsRooms, &usageLimits.firstWrongCodes,
        &usageLimits.furtherWrongCodes, &usageLimits.missedMatches, &usageLimits.botReturnRequests,
        &usageLimits.chatKilobytes}) {
    for (std::int64_t second = 1; second < 3'600; ++second)
      while (limiter->TryUse({"10.0.0.1", "greedy"}, second)) {
      }
    EXPECT_TRUE(limiter->TryUse({"10.0.0.1", "another"}, 3'600));
  }
}

TEST(UsageLimits, RefundAFailedTransaction) {
  UsageLimits usageLimits;
  const RequestOrigin origin{"10.0.0.1", "a"};
  usageLimits.quickDuels = RateLimiter({1, 60}, {1, 60});
  for (int retry = 0; retry < 10; ++retry) {
    EXPECT_TRUE(usageLimits.TryUseInTransaction(usageLimits.quickDuels, origin, retry));
    usageLimits.OnTransactionEnd(false);
  }
  EXPECT_TRUE(usageLimits.TryUseInTransaction(usageLimits.quickDuels, origin, 10));
  usageLimits.OnTransactionEnd(true);
  usageLimits.OnTransactionEnd(false);  // a later transaction fails, which must not refund the use
  EXPECT_FALSE(usageLimits.TryUseInTransaction(usageLimits.quickDuels, origin, 10));
}

/// The player's connection breaks every six seconds. Each time, they leave an opponent waiting and sign in
/// again. Their budgets must be sufficient for this.
TEST(UsageLimits, SufficeForTenReconnectionsInAMinute) {
  UsageLimits usageLimits;
  const RequestOrigin origin{"10.0.0.1", "a"};
  for (std::int64_t second = 0; second < 60; second += 6) {
    EXPECT_TRUE(usageLimits.requests.TryUse(origin, second, 60));
    EXPECT_TRUE(usageLimits.roomEntries.TryUse(origin, second, 3));
    EXPECT_TRUE(usageLimits.chatSubscriptions.TryUse(origin, second));
    EXPECT_TRUE(usageLimits.missedMatches.TryUse(origin, second));
  }
  EXPECT_FALSE(usageLimits.missedMatches.IsUsedUp(origin, 60))
      << "the player should still be matched with other people";
}

TEST(Quota, ReleasedReservationsAreAvailableAgain) {
  Quota quota(10, 17);
  auto second = quota.MakeEmptyReservation("10.0.0.1"), other = quota.MakeEmptyReservation("10.0.0.2");
  Quota::Reservation first;
  first = quota.MakeEmptyReservation("10.0.0.1");  // tests the move assignment, which rooms use
  EXPECT_TRUE(first.TryReserve(6));
  EXPECT_FALSE(second.TryReserve(6)) << "the limit for this address is reached";
  EXPECT_TRUE(second.TryReserve(4));
  EXPECT_FALSE(other.TryReserve(6)) << "the limit for all addresses is reached";
  second = {};
  EXPECT_TRUE(other.TryReserve(6));
  first.Release(5);
  EXPECT_TRUE(quota.MakeEmptyReservation("10.0.0.1").TryReserve(8));
  EXPECT_TRUE(quota.MakeEmptyReservation("").TryReserve(1'000));
}

TEST(Quota, AnAddressCanUseHalfOfEverything) {
  Quota quota(10, 100);
  auto school = quota.MakeEmptyReservation("10.0.0.1"), other = quota.MakeEmptyReservation("10.0.0.2");
  EXPECT_TRUE(school.TryReserve(50));
  EXPECT_FALSE(school.TryReserve(1));
  EXPECT_TRUE(other.TryReserve(10));
  EXPECT_FALSE(other.TryReserve(1));
}

/// 15 addresses use as much memory for rooms as they can. There must be enough left for two duels of another
/// address, which need up to 440 KB each.
TEST(UsageLimits, LeaveMemoryForOtherAddresses) {
  UsageLimits usageLimits;
  std::vector<Quota::Reservation> rooms;
  for (int i = 0; i < 15; ++i) {
    rooms.push_back(usageLimits.bytesInRooms.MakeEmptyReservation("10.0.0." + std::to_string(i)));
    while (rooms.back().TryReserve(1'024)) {
    }
  }
  EXPECT_TRUE(usageLimits.bytesInRooms.MakeEmptyReservation("10.0.1.1").TryReserve(2 * 440 * 1'024));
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
  EmbeddedServices services({.logSink = MakeFailOnErrorSink()});
  std::string order;
  int pageCount = 0;
  for (const std::string address : {"1", "1", "1", "2"})
    services.QueueRequest({.path = std::string(kDecksPagePath), .callerNetworkId = address},
                          [&, address](const ServiceReply&) { order += address; });
  services.Step(0, 1'700'000'000);
  EXPECT_EQ(order, "1211");
  for (int i = 0; i < 50; ++i)
    services.QueueRequest({.path = std::string(kDecksPagePath), .callerNetworkId = "3"},
                          [&](const ServiceReply& reply) { pageCount += reply.status == 200; });
  services.Step(20, 1'700'000'000);
  EXPECT_EQ(pageCount, 10);
}

/// Tests the budgets for HTTP requests: of each account, of each address, and of requests without a session.
TEST(Services, LimitHttpRequestsPerAccountAndAddress) {
  constexpr std::int64_t kNow = 1'700'000'000;
  Services services({.logSink = MakeFailOnErrorSink()});
  const auto signIn = [&](const std::string& name) {
    const std::string body = R"({"CustomId":")" + name + R"(","CreateAccount":true})";
    const ServiceReply reply = services.Handle({"/account/LoginWithCustomID", "", body}, kNow);
    const std::string prefix = R"("SessionTicket":")";
    const std::size_t begin = reply.body.find(prefix) + prefix.size();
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
    EXPECT_TRUE(isRefused(path, a, "2")) << path << " has no limit for its caller";
    EXPECT_FALSE(isRefused(path, b, "1")) << path;
    EXPECT_TRUE(isRefused(path, c, "1")) << path << " has no limit for an address";
    EXPECT_FALSE(isRefused(path, "", "1")) << path << ": this is the first request without a session";
    EXPECT_TRUE(isRefused(path, "made up", "1")) << path << " has no limit for strangers";
  }
}

/// Tests the budgets for entering rooms, for the clans' chats, and for the texts in them.
TEST(Services, LimitRoomsAndChatPerAccountAndAddress) {
  Services services({.logSink = MakeFailOnErrorSink()});
  struct Host : TestRoomHost {
    explicit Host(Services& services) : servicesHost(services.MakeRoomServiceHost([] { return 1; })) {}
    std::string GetAddress(int) override { return "10.0.0.1"; }
    bool TryCountEntry(const RequestOrigin& origin) override { return servicesHost->TryCountEntry(origin); }
    ChatHost MakeChatHost() override {
      ChatHost chat = servicesHost->MakeChatHost();
      chat.members = [](auto&) { return std::vector<ClanMember>{{.MasterId = "a"}}; };
      return chat;
    }
    std::unique_ptr<RoomServiceHost> servicesHost;
  } host(services);
  RoomService rooms(host, [](auto&&...) {});
  const auto makeRoomMessage = [](const auto& request) {
    Bytes message;
    WriteRoomMessage<ToServer::Any>(request, message);
    return message;
  };
  const auto makeChatMessage = [](const auto& request) {
    Bytes message;
    WriteRoomMessage<ChatToServer::Any>(request, message);
    message.insert(message.begin(), kChatMessagePrefix);
    return message;
  };
  rooms.Receive(1, makeRoomMessage(ToServer::Hello{"a", ""}), 1);
  rooms.Receive(2, makeChatMessage(ChatToServer::Hello{"a", ""}), 1);
  UsageLimits& usageLimits = services.GetUsageLimits();
  const struct {
    const char* what;
    RateLimiter& limiter;
    int connection;
    Bytes message;
  } limitedRequests[] = {
      {"rooms", usageLimits.roomEntries, 1,
       makeRoomMessage(ToServer::EnterRoom{EnterMode::Join, "kr-1-GB-7", {}})},
      {"clans' chats", usageLimits.chatSubscriptions, 2, makeChatMessage(ChatToServer::Subscribe{"Larks"})},
      {"texts", usageLimits.chatKilobytes, 2,
       makeChatMessage(ChatToServer::Publish{"Larks", "hello", false})}};
  for (const auto& limited : limitedRequests) {
    limited.limiter = RateLimiter({1, 60}, {1, 60});
    rooms.Receive(limited.connection, limited.message, 1);
    EXPECT_TRUE(limited.limiter.IsUsedUp({"", "a"}, 1)) << limited.what << " have no limit for their caller";
    EXPECT_TRUE(limited.limiter.IsUsedUp({"10.0.0.1", ""}, 1))
        << limited.what << " have no limit for an address";
  }
}

constexpr std::int64_t kMaxRoomBytes = 1 << 20;

/// Limits the memory of all rooms together, and counts what is reported about them.
struct HostWithLittleMemory : TestRoomHost {
  Quota::Reservation MakeMemoryReservation(const std::string&) override {
    return memory.MakeEmptyReservation("10.0.0.1");
  }
  void OnEntered(const std::string&, const std::string&) override { ++enteredCount; }
  void OnMatchFailed(const std::string&) override { ++failedCount; }
  Quota memory{kMaxRoomBytes, kMaxRoomBytes};
  int enteredCount = 0, failedCount = 0;
};

TEST(RoomService, LimitsTheRoomsToTheAvailableMemory) {
  HostWithLittleMemory host;
  int entered = 0;
  RoomService rooms(host, [&](int, const Bytes& message, Delivery) {
    ToClient::Any received;
    entered += ReadRoomMessage(message, received) && std::holds_alternative<ToClient::Entered>(received);
  });
  for (int i = 0; i < 10; ++i) {
    const std::string name = std::to_string(i);
    Bytes hello, enter;
    WriteRoomMessage<ToServer::Any>(ToServer::Hello{name, "token"}, hello);
    WriteRoomMessage<ToServer::Any>(ToServer::EnterRoom{EnterMode::Create, name, {}}, enter);
    rooms.Receive(i, hello, 1);
    rooms.Receive(i, enter, 1);
  }
  EXPECT_EQ(entered, 2);
  EXPECT_EQ(host.enteredCount, 2);
  EXPECT_EQ(host.failedCount, 8) << "the matchmaker should forget rooms that can't be created";
}

/// Empty texts take little space in a message, but much more in the server's memory. The limits must apply to
/// the memory.
TEST(RoomService, CountsTheMemoryThatObjectsTake) {
  HostWithLittleMemory host;
  std::uint32_t first = 0;
  int refused = 0;
  RoomService rooms(host, [&](int, const Bytes& message, Delivery) {
    ToClient::Any received;
    ReadRoomMessage(message, received);
    if (const auto* entered = std::get_if<ToClient::Entered>(&received)) first = entered->firstNumber;
    refused += std::holds_alternative<ToClient::Destroyed>(received);
  });
  const auto sendMessage = [&](const auto& request) {
    Bytes message;
    WriteRoomMessage<ToServer::Any>(request, message);
    rooms.Receive(1, message, 1);
  };
  sendMessage(ToServer::Hello{"a", "token"});
  sendMessage(ToServer::EnterRoom{EnterMode::Create, "kr-1-GB-7", {}});
  const auto create = [&](std::uint32_t number, std::size_t textCount) {
    sendMessage(ToServer::Instantiate{first + number, 0, "x", {RoomTexts(textCount)}});
    return std::exchange(refused, 0) == 0;
  };
  EXPECT_FALSE(create(0, 900)) << "this object is larger than any of the game";
  constexpr std::size_t kTexts = 25, kMaxStateBytes = 1'024;
  std::int64_t bytes = 0;
  for (std::uint32_t i = 0; i < 1'000 && create(i, kTexts); ++i)
    bytes += kTexts * sizeof(std::string) + kMaxStateBytes;
  EXPECT_GT(bytes, 0);
  EXPECT_LT(bytes, kMaxRoomBytes - 352 * 1'024) << "the room itself needs memory too";
  sendMessage(ToServer::Destroy{first});
  EXPECT_TRUE(create(0, kTexts)) << "a destroyed object should give back its memory";
}

}  // namespace
}  // namespace Viza
