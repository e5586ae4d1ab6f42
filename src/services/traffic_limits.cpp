#include "services/traffic_limits.h"

#include <algorithm>
#include <limits>

namespace Viza {

using Traffic = TrafficLimits::Traffic;

static constexpr std::int64_t kUnlimited = std::numeric_limits<std::int64_t>::max();

// The limits are above a game's usual rate, because after an interruption it sends the messages of several
// seconds at once. An address may use 15 % of a processor core for its packets. 50 duels need 3 % at most.
static constexpr Traffic kMaxPerClient{.packets = 50, .messages = 400, .packetNanoseconds = kUnlimited},
    kMaxPerAddress{.packets = 1'500, .packetNanoseconds = 30'000'000},
    // For connected clients only. Otherwise an attacker could send this much from each of their ports.
    kAlwaysAllowedPerClient{.packets = 10, .packetNanoseconds = 500'000};
// In each interval, the messages and the time are reduced by these numbers, and `packets` returns to 0.
static constexpr Traffic kUsualPerClient{.messages = 20, .packetNanoseconds = 100'000},
    kUsualPerAddress{.packetNanoseconds = 15'000'000};

void TrafficLimits::Add(Kind kind, const Sender& sender, std::int64_t amount) {
  m_clients[sender.client].*kind += amount;
  if (kind != &Traffic::messages) m_networks[sender.network].*kind += amount;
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
  const auto reduceCounts = [](auto& counts, const Traffic& usual) {
    for (auto& [_, traffic] : counts)
      traffic = {.packets = 0,
                 .messages = std::max<std::int64_t>(0, traffic.messages - usual.messages),
                 .packetNanoseconds =
                     std::max<std::int64_t>(0, traffic.packetNanoseconds - usual.packetNanoseconds)};
    std::erase_if(counts, [](const auto& entry) { return entry.second == Traffic(); });
  };
  reduceCounts(m_clients, kUsualPerClient);
  reduceCounts(m_networks, kUsualPerAddress);
}

}  // namespace Viza
