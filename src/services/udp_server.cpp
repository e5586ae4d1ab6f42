#include "services/udp_server.h"

#include <enet/enet.h>

#include <algorithm>
#include <cstring>
#include <numeric>
#include <span>
#include <stdexcept>

#include "online/rooms/network_connection.h"
#include "services/rooms/room_service.h"
#include "services/thread_time.h"

namespace Viza {

using Traffic = TrafficLimits::Traffic;

static constexpr std::int64_t kConfirmTimeoutMilliseconds = 3'000;  // milliseconds to confirm a connection
// peers to keep free for connections that arrive between two checks
static constexpr std::size_t kMinFreeConnections = 400;
// When the server is full, clients up to this rank stay connected; see GetRanksInNetworks
static constexpr int kMaxProtectedRank = 8;
// Undelivered bytes of a connection, per direction.
static constexpr std::size_t kMaxBytesQueuedPerConnection = 2 << 20;
static constexpr std::size_t kMaxBytesQueuedInTotal = 128 << 20;  // undelivered bytes to all games together
// Bytes of incomplete and queued messages, of all games together. A client can make the network library
// search all of its incomplete messages dozens of times with one packet. So this also limits the time that
// many clients can take with their first such packets.
static constexpr std::size_t kMaxWaitingBytes = 32 << 20;
static constexpr int kReceiveBufferBytes = 4 << 20;  // size of the receive buffer in bytes
static constexpr int kMaxMessagesPerRead = 64;       // messages handled before the next packets are read
static constexpr int kMaxNewClientsPerRead = 16;

// One packet can contain dozens of messages, so these are limited too. They are only limited for each
// connection, because MessageQueue already shares the time between networks. After an interruption, a game
// sends the messages of several seconds at once.
static constexpr int kMaxRecentMessages = 400;
static constexpr int kUsualMessages = 20;            // per TrafficLimits::kIntervalMilliseconds
static constexpr int kBytesPerCountedMessage = 512;  // a longer message counts as several

// The object that is reading packets. The library's callback needs it, but gets only the ENet host.
static thread_local UdpServer* s_currentServer = nullptr;

UdpServer::UdpServer(const std::string& address, int port) {
  InitializeNetworkLibrary();
  const bool isIpv6 = address.find(':') != address.npos;
  if (isIpv6) m_ipv6Bridge.emplace(Ipv6Bridge::Side::Server, address, port);
  const std::string own = !isIpv6 ? address : address == "::" ? "0.0.0.0" : "127.0.0.1";
  ENetAddress serverAddress{};
  serverAddress.port = static_cast<enet_uint16>(port);
  if (enet_address_set_host_ip(&serverAddress, own.c_str()) == 0)
    m_host = enet_host_create(&serverAddress, kMaxConnections, kNetworkChannels, 0, 0);
  if (!m_host)
    throw std::runtime_error("Cannot listen on UDP port " + std::to_string(port) +
                             ": another program uses it. Choose another port with --port");
  m_host->maximumPacketSize = kMaxRoomMessageBytes;
  m_host->maximumWaitingData = kMaxBytesQueuedPerConnection;
  // The system may limit this size.
  enet_socket_set_option(m_host->socket, ENET_SOCKOPT_RCVBUF, kReceiveBufferBytes);
  m_host->intercept = [](ENetHost*, ENetEvent*) { return s_currentServer->AcceptPacket() ? 0 : 1; };
}

UdpServer::~UdpServer() { enet_host_destroy(m_host); }

int UdpServer::Descriptor() const { return m_host->socket; }
void UdpServer::Flush() { enet_host_flush(m_host); }

std::int64_t UdpServer::Now() const {
  using namespace std::chrono;
  return 1'000 + duration_cast<milliseconds>(steady_clock::now() - m_startedAt).count();
}

void UdpServer::Send(int connection, const Bytes& message, Delivery delivery) {
  SendPacket(m_host->peers[connection], message, delivery, &m_clients[Index(connection)].undeliveredBytes);
}

NetworkId UdpServer::NetworkOf(const ENetAddress& address) const {
  return m_ipv6Bridge ? m_ipv6Bridge->RemoteNetworkOf(address.host) : ENET_NET_TO_HOST_32(address.host);
}

// ---- Receiving

/// Handles received messages, and reads new packets in between, so that the system's buffer doesn't overflow
/// and lose packets.
void UdpServer::ReceiveMessages(RoomService& service, std::chrono::milliseconds maxDuration) {
  UpdateNetworkClock();
  const std::int64_t now = Now();
  s_currentServer = this;
  if (now >= m_nextRateIntervalAt) {
    m_nextRateIntervalAt = now + TrafficLimits::kIntervalMilliseconds;
    m_limits.StartInterval();
    for (Client& client : m_clients)
      client.recentMessages = std::max(0, client.recentMessages - kUsualMessages);
    LimitWaitingMessages(service, now);
  }
  ReadPackets(service, now);
  const std::int64_t endOfTurn = Now() + maxDuration.count();
  for (int i = 1; !m_messages.IsEmpty() && Now() <= endOfTurn; ++i) {
    HandleNextMessage(service, now);
    if (i % kMaxMessagesPerRead == 0) ReadPackets(service, now);
  }
  if (now >= m_nextCheckAt) CheckConnections(service, now);
}

/// Moves received messages to `m_messages`. The library stops reading at each new client, and this function
/// after several, because messages must also be handled while many clients connect.
void UdpServer::ReadPackets(RoomService& service, std::int64_t now) {
  bool hasNewClient = true;
  for (int i = 0; i < kMaxNewClientsPerRead && std::exchange(hasNewClient, false); ++i) {
    ENetEvent event;
    bool hasEvent = enet_host_service(m_host, &event, 0) > 0;
    CountPacketTime();  // of the last packet
    for (; hasEvent; hasEvent = enet_host_check_events(m_host, &event) > 0) {
      hasNewClient |= event.type == ENET_EVENT_TYPE_CONNECT;
      HandleEvent(event, service, now);
    }
  }
}

/// Whether the library has received the packet from a connected client. A packet begins with the number of
/// its connection.
static bool IsFromConnectedClient(const ENetHost& host) {
  std::uint16_t begin = 0;
  if (host.receivedDataLength < sizeof begin) return false;
  std::memcpy(&begin, host.receivedData, sizeof begin);
  constexpr int kOtherBits = ENET_PROTOCOL_HEADER_FLAG_MASK | ENET_PROTOCOL_HEADER_SESSION_MASK;
  const int connection = ENET_NET_TO_HOST_16(begin) & ~kOtherBits;
  if (static_cast<std::size_t>(connection) >= host.peerCount) return false;
  const ENetPeer& peer = host.peers[connection];
  return peer.state == ENET_PEER_STATE_CONNECTED && peer.address.host == host.receivedAddress.host &&
         peer.address.port == host.receivedAddress.port;
}

/// Whether the library may handle the packet that it has received. Packets above the limits are dropped,
/// because handling them would take time from all other players.
bool UdpServer::AcceptPacket() {
  CountPacketTime();  // of the previous packet
  const ENetAddress& address = m_host->receivedAddress;
  m_packetSender = {std::uint64_t{address.host} << 16 | address.port, NetworkOf(address),
                    IsFromConnectedClient(*m_host)};
  m_limits.Add(&Traffic::packets, *m_packetSender);
  return !m_limits.AreExceeded(&Traffic::packets, *m_packetSender) &&
         !m_limits.AreExceeded(&Traffic::packetNanoseconds, *m_packetSender);
}

/// Counts the processor time since the library began to handle the last packet.
void UdpServer::CountPacketTime() {
  const std::chrono::nanoseconds now = GetThreadTime(), taken = now - std::exchange(m_packetBegunAt, now);
  if (m_packetSender) m_limits.Add(&Traffic::packetNanoseconds, *m_packetSender, taken.count());
  m_packetSender.reset();
}

void UdpServer::HandleNextMessage(RoomService& service, std::int64_t now) {
  if (m_messages.IsNextSlow()) Flush();  // replies to other players shouldn't wait for it
  const MessageQueue::Message& message = m_messages.GetNext();
  m_clients[Index(message.connection)].queuedBytes -= sizeof message + message.content.size();
  const auto begunAt = std::chrono::steady_clock::now();
  service.Receive(message.connection, message.content, now);
  m_messages.RemoveNext(std::chrono::steady_clock::now() - begunAt);
}

void UdpServer::HandleEvent(const ENetEvent& event, RoomService& service, std::int64_t now) {
  const int connection = static_cast<int>(event.peer - m_host->peers);
  if (event.type == ENET_EVENT_TYPE_CONNECT) {
    HandleNewConnection(*event.peer, service, now);
  } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
    OnDisconnected(Index(connection), service, now);
  } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
    RecordReceiveTime(*event.peer);
    const std::span content(event.packet->data, event.packet->dataLength);
    Client& client = m_clients[Index(connection)];
    client.queuedBytes += sizeof(MessageQueue::Message) + content.size();
    m_messages.Add({client.network, connection, {content.begin(), content.end()}});
    client.recentMessages += 1 + static_cast<int>(content.size()) / kBytesPerCountedMessage;
    enet_packet_destroy(event.packet);
    if (client.recentMessages > kMaxRecentMessages) Disconnect(Index(connection), service, now);
  }
}

// ---- Connections

/// Accepts a new connection, or disconnects it and sends the reason.
void UdpServer::HandleNewConnection(ENetPeer& peer, RoomService& service, std::int64_t now) {
  const auto newcomer = static_cast<std::size_t>(&peer - m_host->peers);
  const NetworkId network = NetworkOf(peer.address);
  m_clients[newcomer].network = network;
  m_clients[newcomer].arrivedAt = now;
  if (ExceedsNetworkLimit(network)) return enet_peer_disconnect(&peer, kTooManyConnections);
  if (!TryEnsureFreeSlot(newcomer, service, now)) return enet_peer_disconnect(&peer, kServerFull);
  ExtendLibraryTimeout(peer);
}

bool UdpServer::ExceedsNetworkLimit(NetworkId network) const {
  int count = 0;
  for (std::size_t i = 0; i < kMaxConnections; ++i)
    count += m_host->peers[i].state == ENET_PEER_STATE_CONNECTED && m_clients[i].network == network;
  return count > kMaxClientsPerAddress;
}

/// Returns whether there is space for a new client. If there is none, disconnects the client with the
/// highest rank (see GetRanksInNetworks) to make space. That rank must be above `kMaxProtectedRank` and above
/// the new client's rank.
bool UdpServer::TryEnsureFreeSlot(std::size_t newcomer, RoomService& service, std::int64_t now) {
  std::vector<std::size_t> connected;
  for (std::size_t i = 0; i < kMaxConnections; ++i)
    if (i != newcomer && m_host->peers[i].state == ENET_PEER_STATE_CONNECTED) connected.push_back(i);
  if (connected.size() < kMaxClients) return true;
  std::ranges::sort(connected, {}, [this](std::size_t i) { return m_clients[i].arrivedAt; });
  connected.push_back(newcomer);
  std::vector<NetworkId> networks;
  for (const std::size_t i : connected) networks.push_back(m_clients[i].network);
  const std::vector<int> ranks = GetRanksInNetworks(networks);
  const auto highestRank = std::ranges::max_element(ranks);
  if (*highestRank <= std::max(kMaxProtectedRank, ranks.back())) return false;
  Disconnect(connected[static_cast<std::size_t>(highestRank - ranks.begin())], service, now);
  return true;
}

void UdpServer::CheckConnections(RoomService& service, std::int64_t now) {
  m_nextCheckAt = now + 10;
  std::vector<std::size_t> unconfirmed;
  std::size_t free = 0;
  for (std::size_t i = 0; i < kMaxConnections; ++i) {
    ENetPeer& peer = m_host->peers[i];
    Client& caller = m_clients[i];
    if (peer.state == ENET_PEER_STATE_DISCONNECTED) {
      caller.arrivedAt = 0;
      ++free;
    } else if (peer.state == ENET_PEER_STATE_CONNECTED) {
      ShortenResendTimeout(peer);
      if (HasTimedOut(peer) || caller.undeliveredBytes > kMaxBytesQueuedPerConnection)
        Disconnect(i, service, now);
    } else {
      if (caller.arrivedAt == 0) caller.arrivedAt = now;
      unconfirmed.push_back(i);
    }
  }
  DisconnectSlowReceivers(service, now);
  // A real game confirms its connection quickly. In a flood of connections only the newest stay.
  std::ranges::sort(unconfirmed, {}, [this](std::size_t i) { return m_clients[i].arrivedAt; });
  for (const std::size_t i : unconfirmed)
    if (free < kMinFreeConnections || now - m_clients[i].arrivedAt > kConfirmTimeoutMilliseconds)
      Disconnect(i, service, now), ++free;
}

void UdpServer::DisconnectSlowReceivers(RoomService& service, std::int64_t now) {
  const auto add = [](std::size_t sum, const Client& caller) { return sum + caller.undeliveredBytes; };
  for (std::size_t all = std::accumulate(m_clients.begin(), m_clients.end(), std::size_t{0}, add);
       all > kMaxBytesQueuedInTotal;) {
    const auto largest = std::ranges::max_element(m_clients, {}, &Client::undeliveredBytes);
    all -= largest->undeliveredBytes;
    Disconnect(static_cast<std::size_t>(largest - m_clients.begin()), service, now);
  }
}

/// Returns the memory, in bytes, that the library uses for a client's incomplete messages and for the
/// messages that wait behind them.
static std::size_t GetIncompleteMessageBytes(const ENetPeer& peer) {
  std::size_t bytes = peer.totalWaitingData;
  for (const ENetChannel& channel : std::span(peer.channels, peer.channelCount))
    for (const ENetList* waiting : {&channel.incomingReliableCommands, &channel.incomingUnreliableCommands})
      for (const ENetListNode* i = waiting->sentinel.next; i != &waiting->sentinel; i = i->next)
        bytes += sizeof(ENetIncomingCommand) + sizeof(ENetPacket) +
                 reinterpret_cast<const ENetIncomingCommand*>(i)->fragmentCount / 8;
  return bytes;
}

/// Limits the memory for incomplete and queued messages. A real game has only a few. So the client with the
/// most bytes is disconnected first.
void UdpServer::LimitWaitingMessages(RoomService& service, std::int64_t now) {
  std::size_t all = 0;
  for (std::size_t i = 0; i < kMaxConnections; ++i)
    all += m_clients[i].waitingBytes = GetIncompleteMessageBytes(m_host->peers[i]) + m_clients[i].queuedBytes;
  while (all > kMaxWaitingBytes) {
    const auto largest = std::ranges::max_element(m_clients, {}, &Client::waitingBytes);
    all -= std::exchange(largest->waitingBytes, 0);
    Disconnect(static_cast<std::size_t>(largest - m_clients.begin()), service, now);
  }
}

void UdpServer::Disconnect(std::size_t connection, RoomService& service, std::int64_t now) {
  enet_peer_reset(&m_host->peers[connection]);
  OnDisconnected(connection, service, now);
}

void UdpServer::OnDisconnected(std::size_t connection, RoomService& service, std::int64_t now) {
  Client& client = m_clients[connection];
  client.arrivedAt = 0;
  client.queuedBytes = 0;
  client.recentMessages = 0;
  m_messages.RemoveAll(client.network, static_cast<int>(connection));
  service.OnConnectionLost(static_cast<int>(connection), now);
}

}  // namespace Viza
