#pragma once
#include <cstdint>
#include <unordered_map>

#include "services/networks.h"

namespace Viza {

/// Counts what each client and each network sends to the room service, to find those who send too much.
/// Messages are only limited for each client, because MessageQueue already shares the time between networks.
/// After an interruption, all players behind an address send theirs at once.
class TrafficLimits {
 public:
  static constexpr std::int64_t kIntervalMilliseconds = 100;

  struct Sender {
    std::uint64_t client;  // the game's address and port
    NetworkId network;
    bool isConnected;
  };
  /// `packets` are those of the current interval. The other counts also include what exceeded the usual rate
  /// in earlier intervals. All three are limited, because one packet can contain dozens of messages, and a
  /// small packet can take the network library long.
  struct Traffic {
    std::int64_t packets = 0, messages = 0;
    std::int64_t packetNanoseconds = 0;  // processor time for the packets, without handling their messages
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
