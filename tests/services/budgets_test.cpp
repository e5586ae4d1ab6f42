#include "services/budgets.h"

#include <gtest/gtest.h>

#include "services/turns.h"

namespace Viza {
namespace {

TEST(Budget, IsOfTheAccountAndOfTheAddress) {
  Budget budget({2, 10}, {3, 10});
  const Asker a{"10.0.0.1", "a"}, b{"10.0.0.1", "b"}, elsewhere{"10.0.0.2", "a"}, here{"", ""};
  EXPECT_TRUE(budget.Spend(a, 0) && budget.Spend(a, 0));
  EXPECT_FALSE(budget.Spend(a, 0));
  EXPECT_FALSE(budget.Spend(elsewhere, 0)) << "the same account";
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
  second = {};
  EXPECT_TRUE(other.Take(6));
  first.GiveBack(5);
  EXPECT_TRUE(stock.For("10.0.0.1").Take(8));
  EXPECT_TRUE(stock.For("").Take(1'000));
}

TEST(Turns, WhoBringsMuchWaitsForItHimself) {
  Turns<int> turns;
  for (int i = 1; i <= 5; ++i) turns.Add("busy", i);
  turns.Add("a", 10);
  std::vector<int> order{turns.Next()};
  turns.Add("b", 20);
  while (!turns.IsEmpty()) order.push_back(turns.Next());
  EXPECT_EQ(order, (std::vector{1, 10, 2, 20, 3, 4, 5}));
}

}  // namespace
}  // namespace Viza
