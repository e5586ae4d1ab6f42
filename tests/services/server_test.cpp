#include "services/server.h"

#include <arpa/inet.h>
#include <enet/enet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <future>
#include <set>
#include <thread>

#include "engine/stage.h"
#include "fixtures/no_errors.h"
#include "fixtures/small_battle.h"
#include "fixtures/temporary_folder.h"
#include "fixtures/test_room_host.h"
#include "online/accounts/account_client.h"
#include "online/chat/chat_client.h"
#include "online/rooms/match_requests.h"
#include "online/rooms/network_connection.h"
#include "online/rooms/room_client.h"
#include "online/rooms/room_messages.h"
#include "player/backend/room_service_request.h"
#include "player/session/remote_services.h"
#include "rules/global_common.h"
#include "services/rooms/room_service.h"

namespace Viza {
namespace {

/// Two games that reach their server over real sockets.
class ServerTest : public ::testing::Test {
 protected:
  ServerTest() {
    for (World* world : {&a, &b}) {
      const World::Scope scope(*world);
      UseRemoteServer("http://127.0.0.1:" + std::to_string(server.Port()));
    }
  }
  ~ServerTest() override {
    isStopRequested = true;
    serverThread.join();
  }

  /// Runs frames of both games in real time until the condition is true, but not more than 6,000 frames,
  /// which take at least 30 seconds. Returns whether the condition is true.
  template <class F>
  bool RunFramesUntil(F isFulfilled) {
    for (int frame = 0; frame < 6'000 && !isFulfilled(); ++frame) {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      if (onEachFrame) onEachFrame();
      a.RunFrame(0.005f);
      b.RunFrame(0.005f);
    }
    return isFulfilled();
  }
  template <class Call>
  typename Call::Result SendRequest(const Call& call) {
    std::optional<typename Call::Result> result;
    AccountClient::Instance().Send(call, [&](typename Call::Result answer) { result = std::move(answer); });
    EXPECT_TRUE(RunFramesUntil([&] { return result.has_value(); }));
    return result.value_or(typename Call::Result());
  }
  /// Signs in the current world's player and connects to the room service.
  void SignInAndConnect(const std::string& device) {
    const LoginResult login = SendRequest(LoginWithCustomID{.CustomId = device, .CreateAccount = true});
    RoomClient& client = RoomClient::Instance();
    client.identity = {login.PlayFabId,
                       SendRequest(GetPhotonAuthenticationToken{"rooms"}).PhotonCustomAuthenticationToken};
    client.fixedRegion = "kr";
    ASSERT_TRUE(client.Connect());
    ASSERT_TRUE(RunFramesUntil([&] { return client.IsReady(); }));
  }
  RoomNameInfo::Data RequestMatch() {
    const WebCall call = SendWebRequest(MakeRoomServiceRequest(
        "/getroomnameglobal",
        WriteJson(RoomNameInfoGlobal::GlobalRequestParam{.uid = RoomClient::Instance().identity->userId,
                                                         .mode = "Battle",
                                                         .regions = {"kr"},
                                                         .appVersion = "1.0.0"})));
    EXPECT_TRUE(RunFramesUntil([&] { return !call.IsRunning(); }));
    return ReadJson<RoomNameInfo>(call.Reply().body).value_or(RoomNameInfo()).data;
  }

  std::function<void()> onEachFrame;
  std::atomic<bool> isStopRequested = false;
  Server server{{.services = {.logSink = MakeFailOnErrorSink()}, .port = 0}};
  std::thread serverThread{[this] { server.Run(isStopRequested); }};
  World a{{.virtualUtc = 0}}, b{{.virtualUtc = 0}};
};

TEST_F(ServerTest, TwoClientsMeetInARoom) {
  std::string room;
  std::vector<RoomClient*> clients;
  for (World* world : {&a, &b}) {
    const World::Scope scope(*world);
    SignInAndConnect(world == &a ? "device A" : "device B");
    const RoomNameInfo::Data match = RequestMatch();
    ASSERT_EQ(match.master, world == &a);
    RoomClient& client = *clients.emplace_back(&RoomClient::Instance());
    match.master ? client.CreateRoom(room = match.roomName) : client.JoinRoom(match.roomName);
    ASSERT_TRUE(RunFramesUntil([&] { return client.IsInRoom(); }));
  }
  const auto masterSeenBy = [&](int client) { return clients[client]->CurrentRoom()->FindMember(1); };
  ASSERT_TRUE(RunFramesUntil([&] { return clients[0]->CurrentRoom()->FindMember(2) != nullptr; }));
  {
    const World::Scope scope(a);
    a.GetStage().Root().AddChild("Battle").Add<SmallBattle>().isPassive = true;
    clients[0]->Objects().Instantiate("Enemy/Normal", {std::int64_t{500}});
  }
  masterSeenBy(0)->SetProperties({{"own", 3}});
  EXPECT_TRUE(
      RunFramesUntil([&] { return masterSeenBy(1)->Properties().Get<int>(RoomPropertyKey("own")) == 3; }));
  EXPECT_EQ(clients[1]->CurrentRoom()->Name(), room);
  EXPECT_EQ(clients[0]->Objects().size(), 1u) << "it should be possible to create monsters";
}

TEST_F(ServerTest, ExplainsWhyItCannotListen) {
  const auto getStartError = [](const std::string& address, int port) -> std::string {
    try {
      Server another({.services = {.logSink = MakeFailOnErrorSink()}, .address = address, .port = port});
      return "";
    } catch (const std::runtime_error& error) {
      return error.what();
    }
  };
  EXPECT_NE(getStartError("127.0.0.1", server.Port()).find("another program uses the port"),
            std::string::npos);
  EXPECT_NE(getStartError("203.0.113.1", server.Port()).find("isn't one of this machine's"),
            std::string::npos);
  EXPECT_NE(getStartError("localhost", server.Port()).find("isn't an IP address"), std::string::npos);
}

TEST_F(ServerTest, TheChatHasAConnectionOfItsOwn) {
  struct : ChatListener {
    std::string closed;
    void OnUnsubscribed(const std::string& channel) override { closed = channel; }
  } listener;
  const World::Scope scope(a);
  SignInAndConnect("device A");
  ChatClient chat(listener);
  const auto& identity = *RoomClient::Instance().identity;
  ASSERT_TRUE(chat.Connect(identity.userId, identity.token));
  const auto runChatUntil = [&](auto isFulfilled) {
    return RunFramesUntil([&] {
      chat.Service();
      return isFulfilled();
    });
  };
  ASSERT_TRUE(runChatUntil([&] { return chat.CanChat(); }));
  chat.Subscribe("a clan");
  EXPECT_TRUE(runChatUntil([&] { return listener.closed == "a clan"; }));
  EXPECT_TRUE(RoomClient::Instance().IsReady());
}

/// Sends up to 2,800 connection requests a second from a dozen addresses, and nothing else. An attacker can
/// do this, because packets can have a forged sender address.
class ConnectionFlood {
 public:
  explicit ConnectionFlood(int port) {
    enet_address_set_host_ip(&m_serverAddress, "127.0.0.1");
    m_serverAddress.port = static_cast<enet_uint16>(port);
    for (int i = 2; i < 14; ++i) {
      ENetAddress clientAddress{};
      enet_address_set_host_ip(&clientAddress, ("127.0.0." + std::to_string(i)).c_str());
      m_hosts.push_back(enet_host_create(&clientAddress, kPeersPerHost, 2, 0, 0));
    }
  }
  ~ConnectionFlood() {
    for (ENetHost* host : m_hosts) enet_host_destroy(host);
  }
  /// Sends the next requests. Called in each frame.
  void SendRequests() {
    ENetHost* host = m_hosts[m_round++ % m_hosts.size()];
    for (std::size_t i = 0; i < kPeersPerHost; ++i) enet_peer_reset(&host->peers[i]);
    for (std::size_t i = 0; i < kPeersPerHost; ++i) enet_host_connect(host, &m_serverAddress, 2, 0);
    enet_host_flush(host);
  }

 private:
  static constexpr std::size_t kPeersPerHost = 14;
  ENetAddress m_serverAddress{};
  std::vector<ENetHost*> m_hosts;
  std::size_t m_round = 0;
};

TEST_F(ServerTest, AcceptsClientsDuringAConnectionFlood) {
  ConnectionFlood flood(server.Port());
  onEachFrame = [&] { flood.SendRequests(); };
  int frames = 0;
  RunFramesUntil([&] { return ++frames == 300; });  // lets the flood run before the clients connect
  const auto connectClient = [&] {
    Bytes ping;
    WriteRoomMessage<Viza::ToServer::Any>(Viza::ToServer::Ping{1}, ping);
    auto game = OpenNetworkConnection("127.0.0.1", server.Port());
    game->Send(std::move(ping), Delivery::Reliable);
    return game;
  };
  std::vector<std::unique_ptr<RoomConnection>> games;
  for (int i = 0; i < 20; ++i) games.push_back(connectClient());
  RunFramesUntil([&] {
    std::erase_if(games, [&](auto& game) {
      Bytes pong;
      if (game->IsLost())
        game = connectClient();  // the server may have been too slow once, on a busy machine
      return game->TryReceive(pong);
    });
    return games.empty();
  });
  EXPECT_EQ(games.size(), 0u) << "these games couldn't connect";
}

/// Connections from one address. Each sends its greeting as soon as it is connected. So the packet that
/// confirms the connection also contains the greeting.
class TestClient {
 public:
  TestClient(int port, const std::string& from, std::size_t count) {
    ENetAddress clientAddress{};
    enet_address_set_host_ip(&clientAddress, from.c_str());
    enet_address_set_host_ip(&m_serverAddress, "127.0.0.1");
    m_serverAddress.port = static_cast<enet_uint16>(port);
    m_host = enet_host_create(&clientAddress, count, kNetworkChannels, 0, 0);
    for (std::size_t i = 0; i < count; ++i) enet_host_connect(m_host, &m_serverAddress, kNetworkChannels, 0);
  }
  ~TestClient() { enet_host_destroy(m_host); }
  TestClient(const TestClient&) = delete;

  void ProcessEvents() {
    for (ENetEvent event; enet_host_service(m_host, &event, 0) > 0;) {
      if (event.type == ENET_EVENT_TYPE_CONNECT) {
        Bytes hello;
        WriteRoomMessage<Viza::ToServer::Any>(Viza::ToServer::Hello{}, hello);
        SendPacket(*event.peer, hello, Delivery::Reliable);
        enet_peer_timeout(event.peer, 0, 3'000, 3'000);
      } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
        isRefused = event.data == kServerFull;
        ++lostCount;
      } else {
        m_answeredPeers.insert(event.peer);
        enet_packet_destroy(event.packet);
      }
    }
    // The server may have been too slow, on a busy machine.
    if (++m_frames % 600 == 0 && !AreAllAnswered()) RetryUnanswered();
  }
  void SendToAll(const Bytes& message) {
    for (std::size_t i = 0; i < m_host->peerCount; ++i)
      SendPacket(m_host->peers[i], message, Delivery::Reliable);
  }
  void Disconnect() {
    for (std::size_t i = 0; i < m_host->peerCount; ++i) enet_peer_disconnect_now(&m_host->peers[i], 0);
  }
  bool AreAllAnswered() const { return m_answeredPeers.size() == m_host->peerCount; }
  bool HasResentPackets() const { return m_host->peers[0].packetsLost > 0; }

  bool isRefused = false;
  int lostCount = 0;

 private:
  void RetryUnanswered() {
    for (std::size_t i = 0; i < m_host->peerCount; ++i) {
      if (m_answeredPeers.contains(&m_host->peers[i])) continue;
      enet_peer_reset(&m_host->peers[i]);
      enet_host_connect(m_host, &m_serverAddress, kNetworkChannels, 0);
    }
  }

  ENetAddress m_serverAddress{};
  ENetHost* m_host;
  std::set<const ENetPeer*> m_answeredPeers;
  int m_frames = 0;
};

TEST_F(ServerTest, ReceivesTheFirstMessageWithoutARetry) {
  bool wasAnsweredAtOnce = false;
  for (int i = 0; i < 5 && !wasAnsweredAtOnce;
       ++i) {  // on a busy machine the answer may have been too slow once
    TestClient caller(server.Port(), "127.0.0.1", 1);
    EXPECT_TRUE(RunFramesUntil([&] { return caller.ProcessEvents(), caller.AreAllAnswered(); }));
    wasAnsweredAtOnce = !caller.HasResentPackets();
  }
  EXPECT_TRUE(wasAnsweredAtOnce);
}

int GetPort(const UdpServer& server) {
  sockaddr_in address{};
  socklen_t size = sizeof address;
  EXPECT_EQ(::getsockname(server.Descriptor(), reinterpret_cast<sockaddr*>(&address), &size), 0);
  return ntohs(address.sin_port);
}

/// Twenty clients of one address each send a message that takes the server long. A client of another address
/// must not wait until all are handled. Its reply must be sent before the next slow message is handled.
/// Messages of clients that have disconnected must not be handled at all.
TEST_F(ServerTest, SlowMessagesOfOneAddressDoNotDelayOthers) {
  constexpr std::size_t kSlowClients = 20;
  UdpServer udp("127.0.0.1", 0);
  const int port = GetPort(udp);
  std::size_t handled = 0;
  std::optional<TestClient> other;
  bool isOtherHandled = false;
  TestRoomHost roomHost;
  RoomService rooms(roomHost, [&](int connection, const Bytes& reply, Delivery delivery) {
    if (udp.AddressOf(connection) == "127.0.0.3") {
      isOtherHandled = true;
    } else {
      if (isOtherHandled) other->ProcessEvents();
      EXPECT_TRUE(!isOtherHandled || other->AreAllAnswered());
      for (volatile int i = 0; i < 20'000'000;) i = i + 1;
      ++handled;
    }
    udp.Send(connection, reply, delivery);
  });
  TestClient slow(port, "127.0.0.2", kSlowClients);
  onEachFrame = [&] {
    udp.ReceiveMessages(rooms, std::chrono::milliseconds(5));
    udp.Flush();
    if (!other) slow.ProcessEvents();
  };
  ASSERT_TRUE(RunFramesUntil([&] { return handled > 0; }));
  other.emplace(port, "127.0.0.3", 1);
  EXPECT_TRUE(RunFramesUntil([&] { return other->ProcessEvents(), other->AreAllAnswered(); }));
  slow.Disconnect();
  EXPECT_TRUE(RunFramesUntil([&] { return !udp.HasPendingMessages(); }));
  EXPECT_LT(handled, kSlowClients);
  onEachFrame = {};
}

TEST_F(ServerTest, HandlesMessagesWhileManyClientsConnect) {
  constexpr int kNewClients = 60, kClientsPerPort = 10;
  UdpServer udp("127.0.0.1", 0);
  const int port = GetPort(udp);
  int acceptedBeforeFirstMessage = 0;
  TestRoomHost roomHost;
  RoomService rooms(roomHost, [&](int, const Bytes&, Delivery) {
    if (acceptedBeforeFirstMessage > 0) return;
    for (int i = 0; i < kNewClients; ++i) acceptedBeforeFirstMessage += udp.AddressOf(i) == "127.0.0.2";
  });
  std::vector<std::unique_ptr<TestClient>> clients;
  for (int i = 0; i < kNewClients; i += kClientsPerPort)
    clients.push_back(std::make_unique<TestClient>(port, "127.0.0.2", kClientsPerPort));
  EXPECT_TRUE(RunFramesUntil([&] {
    for (const auto& client : clients) client->ProcessEvents();
    udp.ReceiveMessages(rooms, std::chrono::milliseconds(5));
    return acceptedBeforeFirstMessage > 0;
  }));
  EXPECT_LT(acceptedBeforeFirstMessage, kNewClients);
}

/// One address has 200 of the server's places for connections, and each other address has eight. When all
/// places are taken, new clients get places of the first address. This ends when that address has no more
/// places than the others. Then the server refuses new clients and sends the reason.
TEST_F(ServerTest, FillsAllPlacesBeforeRefusingClients) {
  constexpr std::size_t kConnectionsPerClient = 4, kGreedyConnections = 200, kConnectionsPerAddress = 8;
  std::vector<std::unique_ptr<TestClient>> callers;
  const auto come = [&] {
    const std::size_t before = callers.size() * kConnectionsPerClient;
    const std::size_t address =
        before < kGreedyConnections ? 0 : 1 + (before - kGreedyConnections) / kConnectionsPerAddress;
    callers.push_back(std::make_unique<TestClient>(
        server.Port(), "127.0." + std::to_string(1 + address / 250) + "." + std::to_string(1 + address % 250),
        kConnectionsPerClient));
  };
  const auto areAllAnswered = [&] {
    for (const auto& caller : callers) caller->ProcessEvents();
    return std::ranges::all_of(callers, [](const auto& caller) { return caller->AreAllAnswered(); });
  };
  for (const std::size_t count :
       {UdpServer::kMaxClients, UdpServer::kMaxClients + kGreedyConnections - kConnectionsPerAddress})
    EXPECT_TRUE(RunFramesUntil([&] {
      if (callers.size() * kConnectionsPerClient < count) come();
      return areAllAnswered() && callers.size() * kConnectionsPerClient == count;
    })) << count;
  come();
  EXPECT_TRUE(RunFramesUntil([&] {
    if (areAllAnswered()) come();  // a place was free, because a client had been silent for too long
    return callers.back()->isRefused;
  }));
}

/// Clients must still be able to connect after 700 ports have sent a single packet each.
TEST_F(ServerTest, SingleIpv6PacketsDoNotBlockClients) {
  Server all({.services = {.logSink = MakeFailOnErrorSink()}, .address = "::", .port = 0});
  std::thread running([&] { all.Run(isStopRequested); });
  sockaddr_in6 serverAddress{.sin6_family = AF_INET6,
                             .sin6_port = htons(static_cast<std::uint16_t>(all.Port()))};
  serverAddress.sin6_addr = in6addr_loopback;
  std::vector<int> sockets;
  for (int i = 0; i < 700; ++i) {
    sockets.push_back(::socket(AF_INET6, SOCK_DGRAM, 0));
    ::sendto(sockets.back(), "x", 1, 0, reinterpret_cast<const sockaddr*>(&serverAddress),
             sizeof serverAddress);
  }
  World world{{.virtualUtc = 0}};
  {
    const World::Scope scope(world);
    onEachFrame = [&] { world.RunFrame(0.005f); };
    UseRemoteServer("http://[::1]:" + std::to_string(all.Port()));
    SignInAndConnect("device");
    onEachFrame = {};
  }
  for (const int socket : sockets) ::close(socket);
  isStopRequested = true;
  running.join();
}

/// The server must disconnect a client that sends too many small messages, even if they arrive in few
/// packets.
TEST_F(ServerTest, DisconnectsClientsThatFloodMessages) {
  ENetAddress clientAddress{}, serverAddress{};
  enet_address_set_host_ip(&clientAddress, "127.0.0.2");
  enet_address_set_host_ip(&serverAddress, "127.0.0.1");
  serverAddress.port = static_cast<enet_uint16>(server.Port());
  ENetHost* host = enet_host_create(&clientAddress, 1, kNetworkChannels, 0, 0);
  ENetPeer* peer = enet_host_connect(host, &serverAddress, kNetworkChannels, 0);
  Bytes ping;
  WriteRoomMessage<Viza::ToServer::Any>(Viza::ToServer::Ping{1}, ping);
  int sentCount = 0, answered = 0;
  onEachFrame = [&] {
    for (int packet = 0; packet < 2 && peer->state == ENET_PEER_STATE_CONNECTED; ++packet) {
      for (int i = 0; i < 32; ++i, ++sentCount) SendPacket(*peer, ping, Delivery::Latest);
      enet_host_flush(host);
    }
    for (ENetEvent event; enet_host_service(host, &event, 0) > 0;) {
      if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
      enet_packet_destroy(event.packet);
      ++answered;
    }
  };
  EXPECT_TRUE(RunFramesUntil([&] { return sentCount >= 20'000; }));
  EXPECT_GT(answered, 0);
  EXPECT_LT(answered, 10'000);
  enet_host_destroy(host);
}

/// Sends the beginnings of `count` long messages, and nothing more of them.
void SendIncompleteMessages(ENetPeer& peer, int count) {
  std::vector<std::uint8_t> packet;
  const auto add = [&](const auto& part) {
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(&part);
    packet.insert(packet.end(), bytes, bytes + sizeof part);
  };
  add(ENetProtocolHeader{
      .peerID = htons(static_cast<std::uint16_t>(
          peer.outgoingPeerID | peer.outgoingSessionID << ENET_PROTOCOL_HEADER_SESSION_SHIFT |
          ENET_PROTOCOL_HEADER_FLAG_SENT_TIME)),
      .sentTime = htons(static_cast<std::uint16_t>(peer.host->serviceTime))});
  for (int i = 0; i < count; ++i) {
    const std::uint16_t number = htons(static_cast<std::uint16_t>(2 + i));
    add(ENetProtocolSendFragment{.header = {.command = ENET_PROTOCOL_COMMAND_SEND_FRAGMENT |
                                                       std::uint8_t{ENET_PROTOCOL_COMMAND_FLAG_ACKNOWLEDGE},
                                            .channelID = 0,
                                            .reliableSequenceNumber = number},
                                 .startSequenceNumber = number,
                                 .dataLength = htons(1),
                                 .fragmentCount = htonl(50),
                                 .fragmentNumber = 0,
                                 .totalLength = htonl(kMaxRoomMessageBytes),
                                 .fragmentOffset = 0});
    packet.push_back('x');
  }
  ENetBuffer buffer{};
  buffer.data = packet.data();
  buffer.dataLength = packet.size();
  enet_socket_send(peer.host->socket, &peer.address, &buffer, 1);
}

/// A client that sends unreliable messages, and counts the replies.
class PingingClient {
 public:
  PingingClient(int port, const std::string& from) {
    ENetAddress clientAddress{}, serverAddress{};
    enet_address_set_host_ip(&clientAddress, from.c_str());
    enet_address_set_host_ip(&serverAddress, "127.0.0.1");
    serverAddress.port = static_cast<enet_uint16>(port);
    m_host = enet_host_create(&clientAddress, 1, kNetworkChannels, 0, 0);
    enet_host_connect(m_host, &serverAddress, kNetworkChannels, 0);
  }
  ~PingingClient() { enet_host_destroy(m_host); }
  PingingClient(const PingingClient&) = delete;

  ENetPeer& Peer() { return m_host->peers[0]; }
  /// Sends a ping once it is connected, and reads the replies to earlier ones.
  void ExchangePing() {
    if (Peer().state == ENET_PEER_STATE_CONNECTED) {
      Bytes ping;
      WriteRoomMessage<Viza::ToServer::Any>(Viza::ToServer::Ping{1}, ping);
      SendPacket(Peer(), ping, Delivery::Latest);
    }
    for (ENetEvent event; enet_host_service(m_host, &event, 0) > 0;) {
      if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
      enet_packet_destroy(event.packet);
      ++replyCount;
    }
  }
  int replyCount = 0;

 private:
  ENetHost* m_host;
};

/// Somebody sends packets without a connection until the limit of the address is used up. A player of the
/// same address must stay connected.
TEST_F(ServerTest, UnconnectedNeighboursDoNotBlockAPlayer) {
  constexpr int kRounds = 30, kPackets = 1'600, kPacketsPerRead = 200;
  UdpServer udp("127.0.0.1", 0);
  TestRoomHost roomHost;
  RoomService rooms(roomHost, [&](int connection, const Bytes& reply, Delivery delivery) {
    udp.Send(connection, reply, delivery);
  });
  const auto receive = [&] {
    udp.ReceiveMessages(rooms, std::chrono::milliseconds(5));
    udp.Flush();
  };
  PingingClient player(GetPort(udp), "127.0.0.2");
  EXPECT_TRUE(RunFramesUntil([&] { return receive(), player.ExchangePing(), player.replyCount > 0; }));
  ENetAddress neighbour{}, serverAddress{};
  enet_address_set_host_ip(&neighbour, "127.0.0.2");
  enet_address_set_host_ip(&serverAddress, "127.0.0.1");
  serverAddress.port = static_cast<enet_uint16>(GetPort(udp));
  const ENetSocket socket = enet_socket_create(ENET_SOCKET_TYPE_DATAGRAM);
  ASSERT_EQ(enet_socket_bind(socket, &neighbour), 0);
  player.replyCount = 0;
  for (int round = 0; round < kRounds; ++round) {
    for (int i = 1; i <= kPackets; ++i) {
      char packet[] = "\xFF\xFF";
      const ENetBuffer buffer{packet, sizeof packet};
      enet_socket_send(socket, &serverAddress, &buffer, 1);
      if (i % kPacketsPerRead == 0) receive();
    }
    player.ExchangePing();
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    receive();
  }
  enet_socket_destroy(socket);
  EXPECT_GT(player.replyCount, kRounds / 2);
}

/// The server must disconnect clients when the incomplete messages of all connections together exceed a
/// limit. Each connection may have 2 MB of them. Another client, whose single message became incomplete
/// before theirs, must stay connected.
TEST_F(ServerTest, LimitsIncompleteMessages) {
  constexpr std::size_t kHostCount = 25, kPeersPerHost = 4, kMinLostConnections = 30;
  ENetAddress clientAddress{}, serverAddress{};
  enet_address_set_host_ip(&clientAddress, "127.0.0.2");
  enet_address_set_host_ip(&serverAddress, "127.0.0.1");
  serverAddress.port = static_cast<enet_uint16>(server.Port());
  PingingClient other(server.Port(), "127.0.0.3");
  EXPECT_TRUE(RunFramesUntil([&] { return other.ExchangePing(), other.replyCount > 0; }));
  SendIncompleteMessages(other.Peer(), 1);
  std::vector<ENetHost*> hosts;
  for (std::size_t i = 0; i < kHostCount * kPeersPerHost; ++i) {
    if (i % kPeersPerHost == 0)
      hosts.push_back(enet_host_create(&clientAddress, kPeersPerHost, kNetworkChannels, 0, 0));
    enet_host_connect(hosts.back(), &serverAddress, kNetworkChannels, 0);
  }
  std::size_t lost = 0;
  int frames = 0;
  EXPECT_TRUE(RunFramesUntil([&] {
    ++frames;
    other.ExchangePing();
    for (ENetHost* host : hosts) {
      for (ENetEvent event; enet_host_service(host, &event, 0) > 0;) {
        if (event.type == ENET_EVENT_TYPE_CONNECT) enet_peer_timeout(event.peer, 0, 3'000, 3'000);
        if (event.type == ENET_EVENT_TYPE_DISCONNECT) ++lost;
      }
      // Sent several times, because the server may not have accepted the connection yet.
      for (std::size_t i = 0; i < kPeersPerHost; ++i)
        if (frames % 100 == 0 && host->peers[i].state == ENET_PEER_STATE_CONNECTED)
          SendIncompleteMessages(host->peers[i], 31);
    }
    return lost >= kMinLostConnections;
  }));
  other.replyCount = 0;
  EXPECT_TRUE(RunFramesUntil([&] { return other.ExchangePing(), other.replyCount > 10; }))
      << "the other client should stay connected";
  std::ranges::for_each(hosts, enet_host_destroy);
}

/// The server handles no messages for a while. When too many wait, it must disconnect some of their senders.
/// Clients that connect later must not be affected.
TEST_F(ServerTest, LimitsQueuedMessages) {
  constexpr std::size_t kClients = 200, kMessages = 3, kMessageBytes = 60'000;  // 36 MB
  UdpServer udp("127.0.0.1", 0);
  TestRoomHost roomHost;
  RoomService rooms(roomHost, [&](int connection, const Bytes& reply, Delivery delivery) {
    udp.Send(connection, reply, delivery);
  });
  std::vector<std::unique_ptr<TestClient>> clients;
  for (std::size_t i = 0; i < kClients; ++i)
    clients.push_back(std::make_unique<TestClient>(GetPort(udp), "127.0.1." + std::to_string(1 + i), 1));
  std::chrono::milliseconds maxDuration(5);
  onEachFrame = [&] {
    udp.ReceiveMessages(rooms, maxDuration);
    udp.Flush();
    for (const auto& client : clients) client->ProcessEvents();
  };
  ASSERT_TRUE(RunFramesUntil([&] { return std::ranges::all_of(clients, &TestClient::AreAllAnswered); }));
  maxDuration = std::chrono::milliseconds(-1);  // only reads the messages
  for (std::size_t i = 0; i < kMessages; ++i)
    for (const auto& client : clients) client->SendToAll(Bytes(kMessageBytes));
  EXPECT_TRUE(RunFramesUntil([&] {
    return std::ranges::any_of(clients, [](const auto& client) { return client->lostCount > 0; });
  }));
  for (const auto& client : clients) client->Disconnect();
  ASSERT_TRUE(RunFramesUntil([&] { return !udp.HasPendingMessages(); }));
  maxDuration = std::chrono::milliseconds(5);
  PingingClient later(GetPort(udp), "127.0.0.2");
  EXPECT_TRUE(RunFramesUntil([&] { return later.ExchangePing(), later.replyCount > 100; }));
  onEachFrame = {};
}

/// Many clients can share an address, for example in a school. The server must refuse those above the limit
/// and send them the reason.
TEST_F(ServerTest, ReportsThatAnAddressHasTooManyClients) {
  Server all({.services = {.logSink = MakeFailOnErrorSink()}, .address = "::", .port = 0});
  std::thread running([&] { all.Run(isStopRequested); });
  for (const auto& [host, port] : {std::pair{"127.0.0.1", server.Port()}, {"::1", all.Port()}}) {
    std::vector<std::unique_ptr<RoomConnection>> games;
    for (int i = 0; i < 260; ++i) games.push_back(OpenNetworkConnection(host, port));
    const auto count = [&](auto is) { return std::ranges::count_if(games, is); };
    const auto isRefused = [](const auto& game) {
      return game->GetConnectError() && game->GetConnectError()->hasTooManyConnections;
    };
    EXPECT_TRUE(RunFramesUntil([&] {
      for (const auto& game : games) game->KeepAlive();
      return count(isRefused) == 4;
    })) << host;
    EXPECT_EQ(count([](const auto& game) { return game->IsLost(); }), 4) << host;
  }
  isStopRequested = true;
  running.join();
}

TEST_F(ServerTest, AcceptsIpv4AndIpv6Clients) {
  std::string log;
  const LogSink activityLogSink = [&](LogLevel, std::string_view line) { log += std::string(line) + "\n"; };
  Server server({.services = {.logSink = MakeFailOnErrorSink(), .activityLogSink = activityLogSink},
                 .address = "::",
                 .port = 0});
  std::thread running([&] { server.Run(isStopRequested); });
  for (const char* host : {"[::1]", "127.0.0.1"}) {
    World world{{.virtualUtc = 0}};
    const World::Scope scope(world);
    onEachFrame = [&] { world.RunFrame(0.005f); };
    UseRemoteServer("http://" + std::string(host) + ":" + std::to_string(server.Port()));
    SignInAndConnect(host);
    RequestMatch();
    onEachFrame = {};
  }
  isStopRequested = true;
  running.join();
  for (const char* end : {" joined from ::/48\n", " joined from 127.0.0.1\n"})
    EXPECT_NE(log.find(end), std::string::npos) << log;
}

TEST_F(ServerTest, LogsWhoSentADroppedMessage) {
  std::promise<std::string> warning;
  const LogSink log = [&](LogLevel level, std::string_view line) {
    if (level == LogLevel::Warning) warning.set_value(std::string(line));
  };
  Server server({.services = {.logSink = log}, .port = 0});
  std::thread running([&] { server.Run(isStopRequested); });
  World world{{.virtualUtc = 0}};
  const World::Scope scope(world);
  onEachFrame = [&] { world.RunFrame(0.005f); };
  UseRemoteServer("http://127.0.0.1:" + std::to_string(server.Port()));
  SignInAndConnect("device A");
  RoomClient& client = RoomClient::Instance();
  client.CreateRoom(RequestMatch().roomName);
  EXPECT_TRUE(RunFramesUntil([&] { return client.IsInRoom(); }));
  client.CurrentRoom()->SetProperties({{"begun", true}});  // only the server may write this property
  auto line = warning.get_future();
  if (RunFramesUntil([&] { return line.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }))
    EXPECT_EQ(line.get(), "A room message was dropped (player id " + client.identity->userId +
                              "): the sender may not write the property \"begun\"");
  else
    ADD_FAILURE() << "no warning was logged";
  onEachFrame = {};
  isStopRequested = true;
  running.join();
}

/// The server must disconnect a client that keeps sending messages but no longer reads any.
TEST_F(ServerTest, DisconnectsClientsThatStopReading) {
  std::unique_ptr<RoomConnection> stalledClient;
  const auto sendMessage = [&](const Viza::ToServer::Any& request, Delivery delivery) {
    Bytes message;
    std::visit([&](const auto& item) { WriteRoomMessage<Viza::ToServer::Any>(item, message); }, request);
    stalledClient->Send(std::move(message), delivery);
    stalledClient->Flush();
  };
  {
    const World::Scope scope(a);
    SignInAndConnect("device A");
    const auto identity = *RoomClient::Instance().identity;
    const std::string room = RequestMatch().roomName;
    RoomClient::Instance().Disconnect();
    stalledClient = OpenNetworkConnection("127.0.0.1", server.Port());
    sendMessage(Viza::ToServer::Hello{identity.userId, identity.token}, Delivery::Reliable);
    sendMessage(Viza::ToServer::EnterRoom{EnterMode::Create, room, {}}, Delivery::Reliable);
    int replyCount = 0;  // the replies to Hello and Enter
    ASSERT_TRUE(RunFramesUntil([&] {
      for (Bytes message; stalledClient->TryReceive(message);) ++replyCount;
      return replyCount >= 2;
    }));
  }
  const World::Scope scope(b);
  SignInAndConnect("device B");
  RoomClient& client = RoomClient::Instance();
  client.JoinRoom(RequestMatch().roomName);
  ASSERT_TRUE(RunFramesUntil([&] { return client.IsInRoom(); }));
  RoomMember& member = *client.CurrentRoom()->LocalMember();
  member.SetProperties({{"long", std::string(16'000, 'x')}});
  ASSERT_TRUE(RunFramesUntil([&] { return !member.Properties().IsWritePending("long"); }));
  // These messages are short, so they are within the rate limit. The server refuses each of them, and replies
  // with the long current value.
  onEachFrame = [&] {
    sendMessage(Viza::ToServer::WriteProperties{member.ActorNumber(), false, {{"long", RoomValue()}}},
                Delivery::Latest);
  };
  EXPECT_TRUE(RunFramesUntil([&] { return client.IsMaster(); }));
}

/// Opens a connection, sends the beginning of a request, and returns the socket.
int OpenUnfinishedRequest(int port, std::string_view text, const char* from = "127.0.0.1") {
  const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in clientAddress{.sin_family = AF_INET};
  inet_pton(AF_INET, from, &clientAddress.sin_addr);
  EXPECT_EQ(::bind(socket, reinterpret_cast<sockaddr*>(&clientAddress), sizeof clientAddress), 0);
  sockaddr_in serverAddress{.sin_family = AF_INET, .sin_port = htons(static_cast<std::uint16_t>(port))};
  inet_pton(AF_INET, "127.0.0.1", &serverAddress.sin_addr);
  EXPECT_EQ(::connect(socket, reinterpret_cast<sockaddr*>(&serverAddress), sizeof serverAddress), 0);
  ::send(socket, text.data(), text.size(), MSG_NOSIGNAL);
  return socket;
}

TEST_F(ServerTest, SlowRequestsDoNotBlockOthers) {
  std::vector<int> slowSockets;
  for (int i = 0; i < 40; ++i)
    slowSockets.push_back(OpenUnfinishedRequest(server.Port(), "POST /account/x HTTP/1.1\r\nA: "));
  const World::Scope scope(a);
  std::optional<LoginResult> login;
  AccountClient::Instance().Send(LoginWithCustomID{.CustomId = "quick", .CreateAccount = true},
                                 [&](LoginResult result) { login = std::move(result); });
  EXPECT_TRUE(RunFramesUntil([&] {
    for (const int socket : slowSockets) ::send(socket, "a", 1, MSG_NOSIGNAL);  // one more byte in each frame
    return login.has_value();
  }));
  for (const int socket : slowSockets) ::close(socket);
}

/// The server must close a connection if its request is still incomplete after 30 seconds. When there are too
/// many connections, it must first close those from the addresses that have the most. The test sets the time.
TEST(HttpServer, ClosesSlowAndExcessConnections) {
  HttpServer server("127.0.0.1", 0, [](const ServiceRequest&, const HttpServer::ReplyCallback&) {});
  std::vector<int> sockets;
  const auto countOpen = [&](std::size_t first, std::size_t end) {
    return std::count_if(sockets.begin() + first, sockets.begin() + end, [](int socket) {
      char letter;
      return ::recv(socket, &letter, 1, MSG_DONTWAIT) < 0 && errno == EAGAIN;
    });
  };
  const auto open = [&](int count, const std::string& from) {
    for (int i = 0; i < count; ++i) {
      sockets.push_back(
          OpenUnfinishedRequest(server.Port(), "POST /account/x HTTP/1.1\r\nA: ", from.c_str()));
      server.Poll(0);
    }
  };
  open(20, "127.0.0.2");
  for (int i = 3; i < 10; ++i) open(100, "127.0.0." + std::to_string(i));
  EXPECT_EQ(countOpen(0, 20), 20) << "an address with few connections must not lose any";
  EXPECT_NEAR(countOpen(20, sockets.size()), 680, 5);
  for (const int time : {29'000, 31'000, 31'001}) {
    server.Poll(time);
    if (time == 29'000) EXPECT_EQ(countOpen(0, 20), 20);
  }
  EXPECT_EQ(countOpen(0, sockets.size()), 0);
  for (const int socket : sockets) ::close(socket);
}

/// Two clients have requested a large picture when the server is asked to stop. One of them reads it, and
/// must get all of it. The other one doesn't, and must not delay the server's end.
TEST(Server, StopsDespiteAClientThatDoesNotRead) {
  const TemporaryFolder folder;
  std::filesystem::create_directories(folder.path / "pictures/remote");
  constexpr std::size_t kPictureBytes = 20 << 20;  // more than the system buffers
  folder.Write("pictures/remote/large.png", std::string(kPictureBytes, 'x'));
  Server server(
      {.services = {.generatedContentFolder = folder.path, .logSink = MakeFailOnErrorSink()}, .port = 0});
  std::atomic<bool> isStopRequested = false;
  std::thread serverThread([&] { server.Run(isStopRequested); });
  constexpr std::string_view kRequest = "GET /content/images/large.png HTTP/1.1\r\nHost: a\r\n\r\n";
  const int reader = OpenUnfinishedRequest(server.Port(), kRequest),
            staller = OpenUnfinishedRequest(server.Port(), kRequest);
  std::vector<char> buffer(1 << 20);
  std::size_t received = 0;
  const auto receive = [&](int socket) {
    const auto count = ::recv(socket, buffer.data(), buffer.size(), 0);
    if (count > 0 && socket == reader) received += static_cast<std::size_t>(count);
    return count > 0;
  };
  EXPECT_TRUE(receive(reader) && receive(staller));
  const auto stoppedAt = std::chrono::steady_clock::now();
  isStopRequested = true;
  while (receive(reader)) {
  }
  EXPECT_GT(received, kPictureBytes);
  serverThread.join();
  EXPECT_LT(std::chrono::steady_clock::now() - stoppedAt, std::chrono::seconds(6));
  for (const int socket : {reader, staller}) ::close(socket);
}

TEST_F(ServerTest, LimitsTheSizeOfHeaders) {
  const int socket = OpenUnfinishedRequest(server.Port(), "POST /account/x HTTP/1.1\r\n");
  const std::string header = "A: " + std::string(1'000, 'a') + "\r\n";
  std::size_t sent = 0;
  while (sent < 100'000'000 && ::send(socket, header.data(), header.size(), MSG_NOSIGNAL) > 0)
    sent += header.size();
  EXPECT_LT(sent, 100'000'000u) << "the server should limit the size of the headers";
  ::close(socket);
}

TEST_F(ServerTest, RefusesAPortThatIsInUse) {
  EXPECT_THROW(Server({.port = server.Port()}), std::runtime_error);
}

TEST(Server, LocksItsDataFolder) {
  const TemporaryFolder data;
  const ServicesSettings settings{.dataFolder = data.path, .logSink = MakeFailOnErrorSink()};
  const Server server({.services = settings, .port = 0});
  try {
    const Services game(settings);
    ADD_FAILURE() << "the folder must not be opened twice";
  } catch (const std::runtime_error& error) {
    EXPECT_TRUE(std::string_view(error.what()).starts_with("A Tower Quorin server is running"))
        << error.what();
  }
}

TEST(Server, RefusesAFolderWithoutContent) {
  const TemporaryFolder folder;
  std::string refusal;
  try {
    Server({.services = {.content = folder.path, .logSink = MakeFailOnErrorSink()}, .port = 0});
  } catch (const std::runtime_error& problem) {
    refusal = problem.what();
  }
  EXPECT_NE(refusal.find(folder.path.string()), refusal.npos) << refusal;
}

TEST_F(ServerTest, CompletesAddresses) {
  const World::Scope scope(a);
  const std::pair<const char*, const char*> addresses[] = {
      {"10.0.0.2", "http://10.0.0.2:8420"},      {"host:1234", "http://host:1234"},
      {"http://host", "http://host:8420"},       {"http://host:1234/", "http://host:1234"},
      {"http://host:1234", "http://host:1234"},  {"[::1]", "http://[::1]:8420"},
      {"http://[::1]:1234", "http://[::1]:1234"}};
  for (const auto& [input, complete] : addresses) {
    UseRemoteServer(input);
    EXPECT_EQ(*GlobalCommon::webEndpoint, complete) << input;
  }
}

TEST_F(ServerTest, RefusesInvalidAddresses) {
  const World::Scope scope(a);
  for (const char* address : {"", "http://", ":8420", "http://:8420", "https://a:8420", "http://a:",
                              "http://a:x", "http://a:99999", "http://a/b", "::1", "http://::1:8420"})
    EXPECT_THROW(UseRemoteServer(address), std::invalid_argument) << address;
}

}  // namespace
}  // namespace Viza
