#include "services/traffic_limits.h"

#include <algorithm>
#include <limits>

namespace Viza {

using Traffic = TrafficLimits::Traffic;

static constexpr std::int64_t kUnlimited = std::numeric_limits<std::int64_t>::max();

// The limits are above a game's usual rate, because after an interruption it sends the messages of several
// seconds at once. An address may use 15 % of a processor core for its packets. 50 duels need 3 % at most.
static constexpr Traffic kMaxPerClient{.packets = 50, .packetNanoseconds = kUnlimited},
    kMaxPerAddress{.packets = 1'500, .packetNanoseconds = 30'000'000},
    // For connected clients only. Otherwise an attacker could send this much from each of their ports.
    kAlwaysAllowedPerClient{.packets = 10, .packetNanoseconds = 500'000};
// In each interval, the counted time is reduced by these numbers.
static constexpr std::int64_t kUsualNanosecondsPerClient = 100'000, kUsualNanosecondsPerAddress = 15'000'000;

void TrafficLimits::Add(Kind kind, const Sender& sender, std::int64_t amount) {
  m_clients[sender.client].*kind += amount;
  m_networks[sender.network].*kind += amount;
}

/// Returns zero if nothing was counted.
static Traffic FindTraffic(const std::unordered_map<std::uint64_t, Traffic>& counts, std::uint64_t key) {
  const auto found = counts.find(key);
  return found == counts.end() ? Traffic() : found->second;
}

bool TrafficLimits::AreExceeded(Kind kind, const Sender& sender) const {
  const std::int64_t sentByClient = FindTraffic(m_clients, sender.client).*kind;
  if (sentByClient > kMaxPerClient.*kind) return true;
  if (sender.isConnected && sentByClient <= kAlwaysAllowedPerClient.*kind) return false;
  return FindTraffic(m_networks, sender.network).*kind > kMaxPerAddress.*kind;
}

void TrafficLimits::StartInterval() {
  const auto reduceCounts = [](auto& counts, std::int64_t usualNanoseconds) {
    for (auto& [_, traffic] : counts) {
      traffic.packets = 0;
      // Without the maximum, an address would stay blocked long after a flood has ended.
      traffic.packetNanoseconds = std::clamp<std::int64_t>(traffic.packetNanoseconds - usualNanoseconds, 0,
                                                           kMaxPerAddress.packetNanoseconds);
    }
    std::erase_if(counts, [](const auto& entry) { return entry.second == Traffic(); });
  };
  reduceCounts(m_clients, kUsualNanosecondsPerClient);
  reduceCounts(m_networks, kUsualNanosecondsPerAddress);
}

}  // namespace Viza
