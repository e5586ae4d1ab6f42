#pragma once
#include <chrono>
#include <deque>

#include "online/rooms/room_codec.h"
#include "services/networks.h"
#include "services/time_shares.h"

namespace Viza {

/// Messages that the server has received and will handle. The network whose messages have taken the least
/// time comes first, and within a network, the client with the least time. So slow messages hardly delay
/// those of others.
class MessageQueue {
 public:
  struct Message {
    NetworkId network;
    int connection;
    Bytes content;
  };

  bool IsEmpty() const { return m_networks.empty(); }
  void Add(Message message);
  const Message& GetNext();
  /// Whether the next message is likely to take long, because others of its network have.
  bool IsNextSlow() const { return m_networks.IsNextLineSlow(); }
  /// Removes the message that `GetNext` returns. `time` is how long it took to handle it.
  void RemoveNext(std::chrono::nanoseconds time);
  void RemoveAll(NetworkId network, int connection);

 private:
  using Clients = TimeShares<int, std::deque<Message>>;  // by connection
  TimeShares<NetworkId, Clients> m_networks;
};

}  // namespace Viza
