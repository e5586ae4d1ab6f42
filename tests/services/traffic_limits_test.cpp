#include "services/traffic_limits.h"

#include <gtest/gtest.h>

#include <utility>

namespace Viza {
namespace {

using Traffic = TrafficLimits::Traffic;
using Sender = TrafficLimits::Sender;

constexpr std::int64_t kMilliseconds = 1'000'000;  // in nanoseconds

/// 50 duels begin at one address in the same moment, on a machine three times as slow as ours.
TEST(TrafficLimits, AllowASchoolBehindOneAddress) {
  constexpr std::int64_t kFirstNanoseconds = 3 * 70'000, kUsualNanoseconds = 3 * 10'000;
  TrafficLimits limits;
  for (int interval = 0; interval < 600; ++interval, limits.StartInterval())
    for (std::uint64_t player = 0; player < 100; ++player) {
      const Sender sender{player, 1};
      limits.Add(&Traffic::packetNanoseconds, sender, interval == 0 ? kFirstNanoseconds : kUsualNanoseconds);
      ASSERT_FALSE(limits.AreExceeded(&Traffic::packetNanoseconds, sender)) << interval;
    }
}

TEST(TrafficLimits, BoundTheTimeForThePacketsOfOneAddress) {
  const Sender attacker{1, 1}, neighbour{2, 1}, other{3, 2};
  TrafficLimits limits;
  std::int64_t total = 0;
  for (int interval = 0; interval < 600; ++interval, limits.StartInterval()) {
    for (int packet = 0; packet < 100; ++packet) {
      if (limits.AreExceeded(&Traffic::packetNanoseconds, attacker)) continue;
      limits.Add(&Traffic::packetNanoseconds, attacker, kMilliseconds);
      total += kMilliseconds;
    }
    for (const Sender& honest : {neighbour, other}) {
      limits.Add(&Traffic::packetNanoseconds, honest, kMilliseconds / 20);
      EXPECT_FALSE(limits.AreExceeded(&Traffic::packetNanoseconds, honest));
    }
  }
  EXPECT_LT(total, 60'000 * kMilliseconds / 5) << "a fifth of a minute";
}

TEST(TrafficLimits, LimitEachClient) {
  const Sender flooder{1, 1}, neighbour{2, 1};
  for (const auto& [kind, amount] : {std::pair{&Traffic::packets, 51}, {&Traffic::messages, 401}}) {
    TrafficLimits limits;
    limits.Add(kind, flooder, amount);
    limits.Add(kind, neighbour, amount - 1);
    EXPECT_TRUE(limits.AreExceeded(kind, flooder));
    EXPECT_FALSE(limits.AreExceeded(kind, neighbour));
  }
}

}  // namespace
}  // namespace Viza
