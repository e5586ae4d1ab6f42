#include "online/rooms/network_connection.h"

#include <enet/enet.h>
#include <time.h>

#include <algorithm>
#include <deque>
#include <stdexcept>
#include <utility>
#include <vector>

#include "online/rooms/ipv6_bridge.h"

namespace Viza {

/// Sets the library's clock to the time since the machine started, including sleep. By default, the library
/// uses the system time, which can be changed while the program runs.
void UpdateNetworkClock() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  enet_time_set(static_cast<enet_uint32>(now.tv_sec * 1'000 + now.tv_nsec / 1'000'000));
}

/// Returns the milliseconds since the library's clock showed `then`, at least 0: several threads set that
/// clock, and their times differ slightly.
static enet_uint32 MillisecondsSince(enet_uint32 then) {
  return static_cast<enet_uint32>(std::max(0, static_cast<int>(enet_time_get() - then)));
}

void InitializeNetworkLibrary() {
  static const bool isInitialized = enet_initialize() == 0;
  if (!isInitialized) throw std::runtime_error("Cannot initialize the network library");
  UpdateNetworkClock();  // must be called before a host stores its first time
}

void SendPacket(ENetPeer& peer, std::span<const std::uint8_t> message, Delivery delivery,
                std::size_t* waiting) {
  const bool isReliable = delivery == Delivery::Reliable;
  ENetPacket* packet =
      enet_packet_create(message.data(), message.size(), isReliable ? ENET_PACKET_FLAG_RELIABLE : 0);
  if (waiting) {
    *waiting += message.size();
    packet->userData = waiting;
    packet->freeCallback = [](ENetPacket* freed) {
      *static_cast<std::size_t*>(freed->userData) -= freed->dataLength;
    };
  }
  // The library only takes ownership on success.
  if (enet_peer_send(&peer, isReliable ? 0 : 1, packet) < 0) enet_packet_destroy(packet);
}

void RecordReceiveTime(ENetPeer& peer) {
  peer.data = reinterpret_cast<void*>(std::uintptr_t{enet_time_get()});
}

static constexpr enet_uint32 kTimeoutMilliseconds = 4'000;

bool HasTimedOut(const ENetPeer& peer) {
  const auto lastReceivedAt = static_cast<enet_uint32>(reinterpret_cast<std::uintptr_t>(peer.data));
  return peer.state == ENET_PEER_STATE_CONNECTED &&
         std::min(MillisecondsSince(lastReceivedAt), MillisecondsSince(peer.lastReceiveTime)) >
             kTimeoutMilliseconds;
}

/// Extends the library's own timeout. The library judges a connection by single messages, so it would give up
/// on a network that is merely bad.
void ExtendLibraryTimeout(ENetPeer& peer) {
  enet_peer_timeout(&peer, 1'000'000, 60'000, 60'000);
  RecordReceiveTime(peer);
}

/// Makes the library resend a lost message as soon as its acknowledgement is overdue. By default, it waits
/// twice as long after each loss, up to many seconds. Later messages of the same channel wait for the lost
/// one, so the opponent's board freezes.
void ShortenResendTimeout(ENetPeer& peer) {
  if (peer.state != ENET_PEER_STATE_CONNECTED || enet_list_empty(&peer.sentReliableCommands)) return;
  // A game reads its messages only once per frame.
  constexpr enet_uint32 kFrameMilliseconds = 50;
  const enet_uint32 resendTimeout = peer.roundTripTime + 4 * peer.roundTripTimeVariance + kFrameMilliseconds;
  enet_uint32 least = resendTimeout;
  const enet_uint32 now = enet_time_get();
  for (ENetListIterator i = enet_list_begin(&peer.sentReliableCommands);
       i != enet_list_end(&peer.sentReliableCommands); i = enet_list_next(i)) {
    auto& command = *reinterpret_cast<ENetOutgoingCommand*>(i);
    command.roundTripTimeout = std::min(command.roundTripTimeout, resendTimeout);
    const enet_uint32 waited = MillisecondsSince(command.sentTime);
    least = std::min(least, command.roundTripTimeout - std::min(waited, command.roundTripTimeout));
  }
  peer.nextTimeout = now + least;  // time at which the library checks again
}

namespace {

class NetworkConnection : public RoomConnection {
 public:
  NetworkConnection(const std::string& host, int port) {
    InitializeNetworkLibrary();
    const bool isIpv6 = host.find(':') != host.npos;
    m_address = (isIpv6 ? "[" + host + "]" : host) + ":" + std::to_string(port);
    if (isIpv6) m_ipv6Bridge.emplace(Ipv6Bridge::Side::Game, host, port);
    m_host = enet_host_create(nullptr, 1, kNetworkChannels, 0, 0);
    ENetAddress address{};
    address.port = static_cast<enet_uint16>(m_ipv6Bridge ? m_ipv6Bridge->LocalPort() : port);
    if (m_host && enet_address_set_host_ip(
                      &address, m_ipv6Bridge ? Ipv6Bridge::kFirstMappedAddress : host.c_str()) == 0)
      m_peer = enet_host_connect(m_host, &address, kNetworkChannels, 0);
    if (m_peer) enet_peer_timeout(m_peer, 0, 0, 6'000);  // the timeout for connecting
    if (!m_peer) m_state = State::Unreachable;
  }
  ~NetworkConnection() override {
    if (m_peer && m_peer->state == ENET_PEER_STATE_CONNECTED) enet_peer_disconnect_now(m_peer, 0);
    if (m_host) enet_host_destroy(m_host);
  }

  void Send(std::vector<std::uint8_t> message, Delivery delivery) override {
    if (m_state == State::Connected) {
      SendPacket(*m_peer, message, delivery);
    } else if (m_state == State::Connecting && delivery == Delivery::Reliable) {
      m_unsentMessages.push_back(std::move(message));
    }
  }
  bool TryReceive(std::vector<std::uint8_t>& message) override {
    if (m_receivedMessages.empty()) Poll();
    if (m_receivedMessages.empty()) return false;
    message = std::move(m_receivedMessages.front());
    m_receivedMessages.pop_front();
    return true;
  }
  bool IsLost() const override { return m_state != State::Connecting && m_state != State::Connected; }
  std::optional<ConnectError> GetConnectError() const override {
    if (m_state != State::Unreachable && m_state != State::TooManyConnections) return {};
    return ConnectError{m_address, m_state == State::TooManyConnections};
  }
  void Flush() override {
    if (m_host) enet_host_flush(m_host);
  }
  void KeepAlive() override { Poll(); }

 private:
  enum class State {
    Connecting,
    Connected,
    Broken,
    Unreachable,         // has never been connected
    TooManyConnections,  // the server has too many connections from the client's network
  };
  void Poll() {
    UpdateNetworkClock();
    // If Poll wasn't called for a long time, the server has dropped the connection, even if old messages can
    // still be read here.
    if (m_state == State::Connected && MillisecondsSince(m_polledAt) > kTimeoutMilliseconds)
      m_state = State::Broken;
    m_polledAt = enet_time_get();
    if (m_peer) ShortenResendTimeout(*m_peer);
    ENetEvent event;
    while (!IsLost() && enet_host_service(m_host, &event, 0) > 0) {
      if (event.type == ENET_EVENT_TYPE_CONNECT) {
        m_state = State::Connected;
        ExtendLibraryTimeout(*m_peer);
        for (const auto& message : std::exchange(m_unsentMessages, {}))
          SendPacket(*m_peer, message, Delivery::Reliable);
      } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
        m_state = event.data == kTooManyConnections ? State::TooManyConnections
                  : m_state == State::Connecting    ? State::Unreachable
                                                    : State::Broken;
      } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
        RecordReceiveTime(*m_peer);
        m_receivedMessages.emplace_back(event.packet->data, event.packet->data + event.packet->dataLength);
        enet_packet_destroy(event.packet);
      }
    }
    if (m_state == State::Connected && HasTimedOut(*m_peer)) m_state = State::Broken;
  }

  std::string m_address;
  std::optional<Ipv6Bridge> m_ipv6Bridge;
  ENetHost* m_host = nullptr;
  ENetPeer* m_peer = nullptr;
  State m_state{};
  enet_uint32 m_polledAt = 0;
  std::vector<std::vector<std::uint8_t>> m_unsentMessages;  // sent before the connection was established
  std::deque<std::vector<std::uint8_t>> m_receivedMessages;
};

}  // namespace

std::unique_ptr<RoomConnection> OpenNetworkConnection(const std::string& address, int port) {
  return std::make_unique<NetworkConnection>(address, port);
}

}  // namespace Viza
