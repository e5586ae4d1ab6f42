/*
 * Checks the limits that keep one account or address from using up what others need: spending over
 * time, shares of a stock, turns in a queue, and their effect on page requests and new rooms. Time
 * is passed in as plain numbers, so no test has to wait. Budget and Stock don't limit an empty
 * address.
 */
#include "services/budgets.h"

#include <gtest/gtest.h>

#include "services/embedded_services.h"
#include "services/service_request.h"
#include "services/turns.h"
#include "worlds/no_errors.h"

namespace Viza {
namespace {

TEST(Budget, IsOfTheAccountAndOfTheAddress) {
  Budget budget({2, 10}, {3, 10});
  const Asker a{"10.0.0.1", "a"}, b{"10.0.0.1", "b"}, elsewhere{"10.0.0.2", "a"}, here{"", ""};
  EXPECT_TRUE(budget.Spend(a, 0) && budget.Spend(a, 0));
  EXPECT_FALSE(budget.Spend(a, 0));
  EXPECT_FALSE(budget.Spend(elsewhere, 0)) << "the same account";
  // Refused tries cost the address nothing: two from a and this one make 3 of 3, so b's next try
  // fails although its account has spent only 1 of 2.
  EXPECT_TRUE(budget.Spend(b, 0));
  EXPECT_FALSE(budget.Spend(b, 0)) << "the same address";
  EXPECT_TRUE(budget.Spend(b, 10));
  for (int i = 0; i < 100; ++i) EXPECT_TRUE(budget.Spend(here, 0)) << "the services' own process";
}

TEST(Stock, IsGivenBack) {
  Stock stock(10, 15);
  auto second = stock.For("10.0.0.1"), other = stock.For("10.0.0.2");
  Stock::Share first;
  first = stock.For("10.0.0.1");  // as a room keeps its own
  EXPECT_TRUE(first.Take(6));
  EXPECT_FALSE(second.Take(6)) << "of one address";
  EXPECT_TRUE(second.Take(4));
  EXPECT_FALSE(other.Take(6)) << "of all";
  // Dropping the share returns its 4, so 6 of 15 are taken and 6 more fit.
  second = {};
  EXPECT_TRUE(other.Take(6));
  first.GiveBack(5);
  // Now first holds 1 and other 6, so 8 more make 9 of 10 for the address and exactly 15 of 15 in
  // all.
  EXPECT_TRUE(stock.For("10.0.0.1").Take(8));
  EXPECT_TRUE(stock.For("").Take(1'000));
}

TEST(Turns, WhoBringsMuchWaitsForItHimself) {
  Turns<int> turns;
  for (int i = 1; i <= 5; ++i) turns.Add("busy", i);
  turns.Add("a", 10);
  std::vector<int> order{turns.Next()};
  // By now busy has had a turn and waits behind a, but still ahead of the newcomer b.
  turns.Add("b", 20);
  while (!turns.IsEmpty()) order.push_back(turns.Next());
  EXPECT_EQ(order, (std::vector{1, 10, 2, 20, 3, 4, 5}));
}

TEST(EmbeddedServices, GiveEachAddressItsTurnAndItsPages) {
  EmbeddedServices services({.log = NoErrors()});
  std::string order;
  int shown = 0;
  // The callbacks outlive the loop variable, so each one needs its own copy of address.
  for (const std::string address : {"1", "1", "1", "2"})
    services.Ask({.path = std::string(kDecksPage), .caller = address},
                 [&, address](const ServiceReply&) { order += address; });
  services.Step(0, 1'700'000'000);
  EXPECT_EQ(order, "1211");
  for (int i = 0; i < 50; ++i)
    services.Ask({.path = std::string(kDecksPage), .caller = "3"},
                 [&](const ServiceReply& reply) { shown += reply.status == 200; });
  services.Step(20, 1'700'000'000);
  EXPECT_EQ(shown, 10);
}

TEST(RoomService, MakesNoMoreRoomsThanThereIsMemoryFor) {
  // Declared before rooms, so that it outlives them. All ten callers draw on the same address, so
  // their rooms share this one limit.
  Stock memory(1 << 20, 1 << 20);
  int entered = 0;
  RoomService rooms({.isUser = [](auto&, auto&) { return true; },
                     .memoryFor = [&](auto&) { return memory.For("10.0.0.1"); }},
                    [&](int, const Bytes& message, Delivery) {
                      News::Any news;
                      entered +=
                          ReadRoomMessage(message, news) && std::holds_alternative<News::Entered>(news);
                    });
  for (int i = 0; i < 10; ++i) {
    const std::string name = std::to_string(i);
    Bytes hello, enter;
    WriteRoomMessage<Ask::Any>(Ask::Hello{name, "token"}, hello);
    WriteRoomMessage<Ask::Any>(Ask::Enter{Entering::Create, name, {}}, enter);
    rooms.Receive(i, hello, 1);
    rooms.Receive(i, enter, 1);
  }
  EXPECT_EQ(entered, 4);
}

}  // namespace
}  // namespace Viza
