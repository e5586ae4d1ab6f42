#include "services/server.h"

#include <arpa/inet.h>
#include <enet/enet.h>
#include <poll.h>

#include <array>
#include <chrono>
#include <numeric>
#include <optional>
#include <stdexcept>
#include <unordered_map>

#include "online/rooms/ipv6_bridge.h"
#include "online/rooms/network_link.h"
#include "services/rooms/room_service.h"

namespace Viza {

static constexpr std::size_t kMostClients = 2'000;  // a game has two: for its room, and for the chat
static constexpr int kMostOfOneAddress = 256, kTurnedAway = 16;
static constexpr int kLongestSleep = 10;               // milliseconds
static constexpr std::int64_t kTimeToConfirm = 3'000;  // until a connection to the rooms stands
static constexpr std::size_t kFreePlaces = 400;        // for those who come between two looks
static constexpr std::size_t kLastPlaces = 100;        // are kept for those who have none yet
static constexpr std::size_t kMostWaiting = 2 << 20;   // bytes that a game has not taken yet; then it is lost
static constexpr std::size_t kMostOfAll = 128 << 20;   // of all games; then those go that take the least
static constexpr int kHeardLater = 4 << 20;            // bytes that come while requests are answered
static constexpr int kMostAtOnce = 64;                 // messages, before the next packets are taken
static constexpr std::chrono::milliseconds kTurn{5};   // for requests and for the rooms, by turns

static std::int64_t UnixSeconds() {
  using namespace std::chrono;
  return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

// ---- Rooms

/// What somebody has sent in a short while, and messages of before that were too many. A packet can hold one
/// or dozens, and each is answered.
struct Speech {
  int packets = 0, messages = 0;
};
static constexpr std::int64_t kShortWhile = 100;  // milliseconds
static constexpr int kShortMessage = 512;         // bytes; a longer one counts as several
// A game says up to 60 messages in a second, and all of some seconds at once when its line comes back.
static constexpr Speech kMostOfOneGame{50, 400}, kMostOfItsAddress{1'500, 4'000}, kOfEachGame{10, 100};
static constexpr int kUsualOfOneGame = 20, kUsualOfItsAddress = 300;  // messages in each while

/// The rooms' connections. Packets can name any sender, so whoever has not confirmed his soon gives way.
struct Server::Rooms {
  Rooms(const ServerSettings& settings, int port) {
    StartNetwork();
    const bool isIpv6 = settings.address.find(':') != settings.address.npos;
    if (isIpv6) bridge.emplace(Ipv6Bridge::End::Services, settings.address, port);
    const std::string place = !isIpv6 ? settings.address : settings.address == "::" ? "0.0.0.0" : "127.0.0.1";
    ENetAddress address{};
    address.port = static_cast<enet_uint16>(port);
    if (enet_address_set_host_ip(&address, place.c_str()) == 0)
      host = enet_host_create(&address, kMostClients, kNetworkChannels, 0, 0);
    if (!host)
      throw std::runtime_error("Cannot listen on port " + std::to_string(port) +
                               " over UDP: another program does");
    host->maximumPacketSize = kLongestRoomMessage;
    host->duplicatePeers = kMostOfOneAddress + kTurnedAway;
    host->maximumWaitingData = kMostWaiting;
    enet_socket_set_option(host->socket, ENET_SOCKOPT_RCVBUF, kHeardLater);  // or what the system allows
    host->intercept = [](ENetHost*, ENetEvent*) {
      const bool isTooMuch = s_listening->IsTooMuch();
      s_listening->hasMore |= isTooMuch;
      return isTooMuch ? 1 : 0;
    };
  }
  ~Rooms() { enet_host_destroy(host); }

  std::int64_t Now() const {
    using namespace std::chrono;
    return 1'000 + duration_cast<milliseconds>(steady_clock::now() - start).count();
  }
  /// A home or a school has all IPv6 addresses that begin alike.
  std::uint32_t NetworkOf(const ENetAddress& address) const {
    return bridge ? Ipv6Bridge::NetworkOf(address.host) : address.host;
  }
  Speech& OfGame(const ENetAddress& from) { return heard[std::uint64_t{from.host} << 16 | from.port]; }
  Speech& OfAddress(const ENetAddress& from) { return heard[std::uint64_t{NetworkOf(from)} << 16]; }
  /// Games say something in every frame. Of what comes more often some is dropped unread, for to answer it
  /// would take the time of all others.
  bool IsTooMuch() {
    ++OfGame(host->receivedAddress).packets;
    ++OfAddress(host->receivedAddress).packets;
    return IsBeyond(&Speech::packets, host->receivedAddress);
  }
  bool IsBeyond(int Speech::*kind, const ENetAddress& from) {
    const int ofGame = OfGame(from).*kind;
    return ofGame > kMostOfOneGame.*kind ||
           (OfAddress(from).*kind > kMostOfItsAddress.*kind && ofGame > kOfEachGame.*kind);
  }
  void BeginWhile(std::int64_t now) {
    if (now < nextWhile) return;
    nextWhile = now + kShortWhile;
    for (auto& [from, speech] : heard)
      speech = {0, speech.messages - ((from & 0xFFFF) == 0 ? kUsualOfItsAddress : kUsualOfOneGame)};
    std::erase_if(heard, [](const auto& entry) { return entry.second.messages <= 0; });
  }
  /// The library hands out one message of each connection in turn. Packets are taken before: those of others
  /// would find no room in the system's buffer.
  void Listen(RoomService& service) {
    KeepNetworkTime();
    const std::int64_t now = Now(), end = now + kTurn.count();
    s_listening = this;
    BeginWhile(now);
    do {
      hasMore = false;  // also while all that comes is dropped: what others say lies behind it
      enet_host_service(host, nullptr, 0);
      ENetEvent event;
      for (int i = 0; i < kMostAtOnce && enet_host_check_events(host, &event) > 0; ++i) {
        hasMore = true;
        Take(event, service, now);
        if (Now() > end) break;
      }
    } while (hasMore && Now() <= end);
    if (now >= nextLook) HangUpSilent(service, now);
  }
  void Take(const ENetEvent& event, RoomService& service, std::int64_t now) {
    const int connection = static_cast<int>(event.peer - host->peers);
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
      IsCrowded(event.peer->address) ? enet_peer_disconnect(event.peer, kCrowd) : JudgeBySilence(*event.peer);
    } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
      service.Lost(connection, now);
    } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
      Hear(*event.peer);
      const int messages = 1 + static_cast<int>(event.packet->dataLength) / kShortMessage;
      OfGame(event.peer->address).messages += messages;
      OfAddress(event.peer->address).messages += messages;
      service.Receive(connection, {event.packet->data, event.packet->dataLength}, now);
      enet_packet_destroy(event.packet);
      // No game does that. To drop it would not do: the library looks for a long time for what is missing.
      if (IsBeyond(&Speech::messages, event.peer->address))
        HangUp(static_cast<std::size_t>(connection), service, now);
    }
  }
  /// Some more than those who may play come in, to be told why they may not.
  bool IsCrowded(const ENetAddress& address) const {
    return std::count_if(host->peers, host->peers + host->peerCount, [&](const ENetPeer& peer) {
             return peer.state == ENET_PEER_STATE_CONNECTED && NetworkOf(peer.address) == NetworkOf(address);
           }) > kMostOfOneAddress;
  }
  void HangUpSilent(RoomService& service, std::int64_t now) {
    nextLook = now + 10;
    std::vector<std::size_t> halfOpen;
    std::size_t free = 0;
    for (std::size_t i = 0; i < host->peerCount; ++i) {
      ENetPeer& peer = host->peers[i];
      Hurry(peer);
      free += peer.state == ENET_PEER_STATE_DISCONNECTED;
      if (peer.state != ENET_PEER_STATE_ACKNOWLEDGING_CONNECT) {
        halfOpenSince[i] = 0;
      } else if (halfOpenSince[i] == 0) {
        halfOpenSince[i] = now;
      }
      const bool isTooSlow = halfOpenSince[i] != 0 && now - halfOpenSince[i] > kTimeToConfirm;
      if (isTooSlow || IsSilent(peer) || waiting[i] > kMostWaiting) {
        HangUp(i, service, now);
      } else if (halfOpenSince[i] != 0) {
        halfOpen.push_back(i);
      }
    }
    HangUpDebtors(service, now);
    for (std::size_t i = free + halfOpen.size(); i < kLastPlaces; ++i) HangUpGreedy(service, now);
    // A game confirms in a moment. In a flood only the youngest of the others keep their places.
    std::ranges::sort(halfOpen, {}, [this](std::size_t i) { return halfOpenSince[i]; });
    for (std::size_t i = 0; i < halfOpen.size() && free + i < kFreePlaces; ++i)
      HangUp(halfOpen[i], service, now);
  }
  /// The address that has the most places loses one.
  void HangUpGreedy(RoomService& service, std::int64_t now) {
    std::unordered_map<std::uint32_t, std::pair<int, std::size_t>> places;  // how many, and the last
    for (std::size_t i = 0; i < host->peerCount; ++i)
      if (host->peers[i].state == ENET_PEER_STATE_CONNECTED) {
        auto& [count, last] = places[NetworkOf(host->peers[i].address)];
        ++count;
        last = i;
      }
    const auto greedy = std::ranges::max_element(places, {}, [](const auto& entry) { return entry.second; });
    if (greedy != places.end()) HangUp(greedy->second.second, service, now);
  }
  void HangUpDebtors(RoomService& service, std::int64_t now) {
    for (std::size_t all = std::accumulate(waiting.begin(), waiting.end(), std::size_t{0});
         all > kMostOfAll;) {
      const auto greatest = std::ranges::max_element(waiting);
      all -= *greatest;
      HangUp(static_cast<std::size_t>(greatest - waiting.begin()), service, now);
    }
  }
  void HangUp(std::size_t connection, RoomService& service, std::int64_t now) {
    enet_peer_reset(&host->peers[connection]);
    service.Lost(static_cast<int>(connection), now);
  }

  static inline thread_local Rooms* s_listening = nullptr;  // the library tells only the host
  std::optional<Ipv6Bridge> bridge;
  ENetHost* host = nullptr;
  std::int64_t nextLook = 0, nextWhile = 0;
  bool hasMore = false;
  std::unordered_map<std::uint64_t, Speech> heard;  // by address and port; port 0: of them all
  std::array<std::int64_t, kMostClients> halfOpenSince{};
  std::array<std::size_t, kMostClients> waiting{};  // bytes on their way
  const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

// ---- Both

static ServicesSettings InTurns(ServicesSettings settings) {
  settings.turn = kTurn;
  return settings;
}

Server::Server(const ServerSettings& settings)
    : m_services(
          InTurns(settings.services), static_cast<int>(kMostClients),
          [this](int connection, const Bytes& message, Delivery delivery) {
            SendPacket(m_rooms->host->peers[connection], message, delivery,
                       &m_rooms->waiting[static_cast<std::size_t>(connection)]);
          },
          [this](int connection) {
            char text[INET_ADDRSTRLEN] = "";
            const ENetAddress network{m_rooms->NetworkOf(m_rooms->host->peers[connection].address), 0};
            enet_address_get_host_ip(&network, text, sizeof text);
            return std::string(text);
          }),
      m_http(settings.address, settings.port,
             [this](ServiceRequest request, HttpServer::Reply reply) {
               m_services.Ask(std::move(request), std::move(reply));
             }),
      m_rooms(std::make_unique<Rooms>(settings, m_http.Port())) {}
Server::~Server() = default;

void Server::Run(const std::atomic<bool>& end) {
  for (bool isEnding = false; !isEnding || m_http.HasUnanswered();) {
    if (end && !std::exchange(isEnding, true)) m_http.StopListening();
    pollfd sources[] = {{m_rooms->host->socket, POLLIN, 0}, {m_http.Descriptor(), POLLIN, 0}};
    poll(sources, 2, m_http.HasMore() || m_services.HasMore() || m_rooms->hasMore ? 0 : kLongestSleep);
    m_rooms->Listen(m_services.Rooms().Service());
    m_http.Turn(m_rooms->Now());
    m_services.Step(m_rooms->Now(), UnixSeconds());
    m_http.Turn(m_rooms->Now());
    enet_host_flush(m_rooms->host);
  }
}

}  // namespace Viza
