/*
 * Plays the traffic of several senders against the limits without a network or a real clock: costs
 * are plain numbers, and time passes only through StartInterval. A test adds the cost of one
 * packet or a batch and asks whether its sender is over a limit. Senders with the same second
 * value share an address, so what one of them uses can count against its neighbours.
 */
#include "services/traffic_limits.h"

#include <gtest/gtest.h>

namespace Viza {
namespace {

using Traffic = TrafficLimits::Traffic;
using Sender = TrafficLimits::Sender;

constexpr std::int64_t kMilliseconds = 1'000'000;  // in nanoseconds

/// 50 duels begin at one address in the same moment, on a machine three times as slow as ours.
TEST(TrafficLimits, AllowASchoolBehindOneAddress) {
  // All 100 players together cost 21 ms in the first interval and 3 ms in each later one.
  constexpr std::int64_t kFirstNanoseconds = 3 * 70'000, kUsualNanoseconds = 3 * 10'000;
  TrafficLimits limits;
  for (int interval = 0; interval < 600; ++interval, limits.StartInterval())
    for (std::uint64_t player = 0; player < 100; ++player) {
      const Sender sender{player, 1, true};
      limits.Add(&Traffic::packetNanoseconds, sender, interval == 0 ? kFirstNanoseconds : kUsualNanoseconds);
      ASSERT_FALSE(limits.AreExceeded(&Traffic::packetNanoseconds, sender)) << interval;
    }
}

/// An attacker sends packets from 1,000 ports without a connection. Together they must not get more than the
/// limit of the address, which doesn't affect a connected neighbour.
TEST(TrafficLimits, CountUnconnectedPortsTogether) {
  constexpr int kMaxPackets = 1'500;
  TrafficLimits limits;
  int accepted = 0;
  // All 10,000 packets fall into one interval. A port sends only 10 of them, fewer than the 50
  // that LimitEachClient allows, so the shared count must stop them, after one and a half rounds.
  for (int round = 0; round < 10; ++round)
    for (std::uint64_t port = 1; port <= 1'000; ++port) {
      const Sender attacker{port, 1, false};
      limits.Add(&Traffic::packets, attacker);
      accepted += !limits.AreExceeded(&Traffic::packets, attacker);
    }
  EXPECT_EQ(accepted, kMaxPackets);
  const Sender neighbour{2'000, 1, true};
  limits.Add(&Traffic::packets, neighbour);
  EXPECT_FALSE(limits.AreExceeded(&Traffic::packets, neighbour));
}

TEST(TrafficLimits, BoundTheTimeForThePacketsOfOneAddress) {
  const Sender attacker{1, 1, true}, neighbour{2, 1, true}, other{3, 2, true};
  TrafficLimits limits;
  std::int64_t total = 0;
  for (int interval = 0; interval < 600; ++interval, limits.StartInterval()) {
    for (int packet = 0; packet < 100; ++packet) {
      // Asked before adding, so a refused packet costs nothing. Without a limit, 100 packets would
      // take 100 ms per interval; the 12 s expected below leave less than 20 ms on average.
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

TEST(TrafficLimits, AcceptNewcomersSoonAfterAFlood) {
  const Sender newcomer{2, 1, false};
  TrafficLimits limits;
  for (int interval = 0; interval < 600; ++interval, limits.StartInterval())
    limits.Add(&Traffic::packetNanoseconds, {1, 1, false}, 100 * kMilliseconds);
  // With the call that ended the loop, three intervals have started since the last cost, which
  // must be enough to forget 60 s of flood.
  for (int interval = 0; interval < 2; ++interval) limits.StartInterval();
  EXPECT_FALSE(limits.AreExceeded(&Traffic::packetNanoseconds, newcomer));
}

TEST(TrafficLimits, LimitEachClient) {
  const Sender flooder{1, 1, true}, neighbour{2, 1, true};
  TrafficLimits limits;
  // Exactly 50 packets are still within the limit, 51 are not.
  limits.Add(&Traffic::packets, flooder, 51);
  limits.Add(&Traffic::packets, neighbour, 50);
  EXPECT_TRUE(limits.AreExceeded(&Traffic::packets, flooder));
  EXPECT_FALSE(limits.AreExceeded(&Traffic::packets, neighbour));
}

}  // namespace
}  // namespace Viza
