#pragma once
#include <chrono>
#include <optional>
#include <string>
#include <vector>

#include "online/rooms/ipv6_bridge.h"
#include "online/rooms/room_codec.h"
#include "online/rooms/room_connection.h"
#include "services/message_queue.h"
#include "services/networks.h"
#include "services/traffic_limits.h"

struct _ENetHost;
struct _ENetPeer;
struct _ENetEvent;
struct _ENetAddress;

namespace Viza {

class RoomService;

/// The games' connections to the room service over the network.
///
/// A packet can have a forged sender address. So a client is only accepted after it has confirmed its
/// connection. While it waits for its confirmation, newer connections can replace it.
class UdpServer {
 public:
  /// A player uses two: one for their room and one for the chat.
  static constexpr std::size_t kMaxClients = 2'000;
  static constexpr std::size_t kMaxConnections = kMaxClients + 1'000;  // accepted and unconfirmed clients
  static constexpr int kMaxClientsPerAddress = 256;

  /// Throws std::runtime_error if it can't listen on this address and port.
  UdpServer(const std::string& address, int port);
  ~UdpServer();
  UdpServer(const UdpServer&) = delete;

  /// Reads packets, and passes received messages to `service` for about `maxDuration` at most.
  void ReceiveMessages(RoomService& service, std::chrono::milliseconds maxDuration);
  void Send(int connection, const Bytes& message, Delivery delivery);
  void Flush();

  /// Whether received messages wait for the next turn.
  bool HasPendingMessages() const { return !m_messages.IsEmpty(); }
  int Descriptor() const;
  /// The room service's clock, in milliseconds.
  std::int64_t Now() const;
  std::string AddressOf(int connection) const {
    return DescribeNetwork(m_clients[Index(connection)].network);
  }

 private:
  struct Client {
    NetworkId network = 0;             // set once the connection is confirmed
    std::int64_t arrivedAt = 0;        // when the client arrived or was accepted; 0: no client
    std::size_t undeliveredBytes = 0;  // bytes sent to the client but not delivered yet
    std::size_t queuedBytes = 0;       // memory for its messages in `m_messages`, in bytes
    std::size_t waitingBytes = 0;      // memory for its incomplete and its queued messages, in bytes
    int recentMessages = 0;            // its latest messages, as far as they exceed the usual rate
  };
  static std::size_t Index(int connection) { return static_cast<std::size_t>(connection); }

  void ReadPackets(RoomService& service, std::int64_t now);
  void HandleNextMessage(RoomService& service, std::int64_t now);
  void HandleEvent(const _ENetEvent& event, RoomService& service, std::int64_t now);
  void HandleNewConnection(_ENetPeer& peer, RoomService& service, std::int64_t now);
  bool ExceedsNetworkLimit(NetworkId network) const;
  bool TryEnsureFreeSlot(std::size_t newcomer, RoomService& service, std::int64_t now);
  void CheckConnections(RoomService& service, std::int64_t now);
  void DisconnectSlowReceivers(RoomService& service, std::int64_t now);
  void LimitWaitingMessages(RoomService& service, std::int64_t now);
  void Disconnect(std::size_t connection, RoomService& service, std::int64_t now);
  void OnDisconnected(std::size_t connection, RoomService& service, std::int64_t now);

  NetworkId NetworkOf(const _ENetAddress& address) const;
  bool AcceptPacket();
  void CountPacketTime();

  std::optional<Ipv6Bridge> m_ipv6Bridge;
  _ENetHost* m_host = nullptr;
  std::int64_t m_nextCheckAt = 0, m_nextRateIntervalAt = 0;
  MessageQueue m_messages;
  TrafficLimits m_limits;
  std::optional<TrafficLimits::Sender> m_packetSender;  // whose packet the library is handling
  std::chrono::nanoseconds m_packetBegunAt{0};          // the thread's processor time at that moment
  std::vector<Client> m_clients{kMaxConnections};
  const std::chrono::steady_clock::time_point m_startedAt = std::chrono::steady_clock::now();
};

}  // namespace Viza
