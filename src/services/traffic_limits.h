#pragma once
#include <cstdint>
#include <unordered_map>

#include "services/networks.h"

namespace Viza {

/// Counts the packets that each client and each network sends to the room service, and the time that they
/// take, to find those who send too much.
class TrafficLimits {
 public:
  static constexpr std::int64_t kIntervalMilliseconds = 100;

  struct Sender {
    std::uint64_t client;  // the game's address and port
    NetworkId network;
    bool isConnected;
  };
  /// Both are limited, because a small packet can take the network library long.
  struct Traffic {
    std::int64_t packets = 0;  // in the current interval
    /// Processor time for the packets, without handling their messages. Includes what exceeded the usual time
    /// in earlier intervals.
    std::int64_t packetNanoseconds = 0;
    bool operator==(const Traffic&) const = default;
  };
  using Kind = std::int64_t Traffic::*;

  void Add(Kind kind, const Sender& sender, std::int64_t amount = 1);
  bool AreExceeded(Kind kind, const Sender& sender) const;
  /// Call it every `kIntervalMilliseconds`.
  void StartInterval();

 private:
  std::unordered_map<std::uint64_t, Traffic> m_clients;
  std::unordered_map<NetworkId, Traffic> m_networks;
};

}  // namespace Viza
