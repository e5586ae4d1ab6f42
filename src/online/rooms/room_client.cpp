#include "online/rooms/room_client.h"

#include <algorithm>
#include <array>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/templates.h"
#include "engine/world.h"
#include "online/protocol_version.h"

namespace Viza {

static constexpr std::int32_t kPingIntervalMilliseconds = 1'000;

static constexpr std::int32_t kOfflineActor = 1;

/// Replaces the connection while offline.
class OfflineConnection : public RoomConnection {
 public:
  void Send(Bytes, Delivery) override {}
  bool TryReceive(Bytes&) override { return false; }
  bool IsLost() const override { return false; }
};

static PerWorld<RoomClient> s_roomClient;

RoomClient& RoomClient::Instance() { return s_roomClient; }
RoomClient::RoomClient() = default;
RoomClient::~RoomClient() = default;

void RoomCallbacks::OnEnabled() { RoomClient::Instance().m_callbacks.emplace_back(this); }
void RoomCallbacks::OnDisabled() { std::erase(RoomClient::Instance().m_callbacks, Ref<RoomCallbacks>(this)); }

// ---- Connection

bool RoomClient::Connect() {
  if (m_offline) Close(DisconnectCause::ByClient);
  if (m_connection || !identity || !m_connectionFactory) return false;
  std::unique_ptr<RoomConnection> connection = m_connectionFactory();
  if (!connection) return false;
  m_connection = std::make_unique<LaggingConnection>(std::move(connection), simulatedLag);
  m_connection->Send(WriteVersionMessage(), Delivery::Reliable);
  Send(ToServer::Hello{identity->userId, identity->token});
  ScheduleDispatch();
  return true;
}

void RoomClient::Disconnect() {
  m_isDisconnecting = m_connection != nullptr;
  m_connectError.reset();  // the next attempt starts without an old error
}

void RoomClient::Close(DisconnectCause cause) {
  if (cause == DisconnectCause::ConnectionLost && (m_connectError = m_connection->GetConnectError()))
    LogWarning(m_connectError->address + (m_connectError->hasTooManyConnections
                                              ? " accepts no more connections from this network address"
                                              : " does not answer over UDP"));
  m_connection.reset();
  m_state = State::Disconnected;
  m_isDisconnecting = false;
  EndRoom();
  m_onRegionsPinged.Clear();
  m_pongCount = 0;
  m_localMessages.clear();
  m_nextLocalMessage = 0;
  m_unreadBytes = {};
  if (!std::exchange(m_offline, false)) NotifyCallbacks(&RoomCallbacks::OnDisconnected, cause);
}

bool RoomClient::SetOffline(bool offline) {
  if (offline == m_offline) return true;
  if (!offline) {
    Close(DisconnectCause::ByClient);
  } else {
    if (m_connection) return false;
    m_connection = std::make_unique<OfflineConnection>();
    m_offline = true;
    m_state = State::InLobby;
    ScheduleDispatch();
  }
  return true;
}

RoomServer RoomClient::ReachedServer() const {
  if (m_state >= State::InRoom) return RoomServer::Room;
  if (m_state >= State::InLobby) return RoomServer::Lobby;
  return m_state == State::Disconnected ? RoomServer::None : RoomServer::RegionSelection;
}

void RoomClient::PingRegions(const Referable* owner, std::function<void()> done) {
  m_onRegionsPinged.Set(owner, std::move(done));
}

void RoomClient::ConnectToRegion(std::string_view code) {
  if (ReachedServer() != RoomServer::RegionSelection) return;
  m_region = code;
  m_state = State::SyncingClock;
}

void RoomClient::SendAllNow() {
  if (m_connection) m_connection->Flush();
}

void RoomClient::KeepAlive(double secondsAsleep) {
  if (m_connection && secondsAsleep < backgroundKeepAliveSeconds) m_connection->KeepAlive();
}

// ---- Rooms

bool RoomClient::RequestRoom(EnterMode mode, std::string_view name, RoomOptions options) {
  if (m_state != State::InLobby || m_isDisconnecting) return false;
  m_roomName = name;
  if (m_offline) {
    ToClient::Entered room{
        .isNew = true, .firstNumber = 1, .actor = kOfflineActor, .master = kOfflineActor, .startedAt = 0};
    room.maxPlayers = options.maxPlayers;
    room.isOpen = options.isOpen;
    room.members = {{kOfflineActor, Presence::Active, identity ? identity->userId : "offline", {}}};
    room.properties = std::move(options.properties);
    BeginRoom(room);  // immediately, because callers write their first properties right away
    World::Current().GetClock().SetRoomMilliseconds(kRoomClockStart);
  } else if (name.empty() || !Send(ToServer::EnterRoom{mode, std::string(name), std::move(options)})) {
    return false;
  }
  m_state = State::EnteringRoom;
  return true;
}

bool RoomClient::CreateRoom(std::string_view name, RoomOptions options) {
  return RequestRoom(EnterMode::Create, name, std::move(options));
}
bool RoomClient::JoinRoom(std::string_view name) { return RequestRoom(EnterMode::Join, name, {}); }
bool RoomClient::JoinOrCreateRoom(std::string_view name, RoomOptions options) {
  return RequestRoom(EnterMode::JoinOrCreate, name, std::move(options));
}
bool RoomClient::RejoinRoom(std::string_view name) { return RequestRoom(EnterMode::Rejoin, name, {}); }

bool RoomClient::LeaveRoom() {
  if (m_state == State::LeavingRoom) return true;  // the client has already asked to leave
  if (!m_room || !Send(ToServer::LeaveRoom{})) return false;
  if (m_offline) QueueLocalMessage(ToClient::Left{});
  m_room->m_masterActor = 0;
  m_state = State::LeavingRoom;
  return true;
}

void RoomClient::SetOpen(bool isOpen) {
  if (m_offline) return QueueLocalMessage(ToClient::OpenChanged{isOpen});
  Send(ToServer::SetOpen{isOpen});
}

/// Makes another member the master. First sends the current states of the room's objects, because the new
/// master continues from them. This client stops acting as master at once.
void RoomClient::GiveMaster(int actor) {
  if (!IsMaster() || m_offline) return;
  m_objects.SendStates();
  if (Send(ToServer::GiveMaster{actor})) m_room->m_masterActor = actor;
}

void RoomClient::WriteProperties(RoomProperties& properties, int target, RoomTable change, bool forward) {
  if (m_offline) {
    properties.Write(change);
    return QueueLocalMessage(ToClient::PropertiesChanged{kOfflineActor, target, std::move(change)});
  }
  const ToServer::WriteProperties write{target, forward, std::move(change)};
  if (Send(write)) {
    properties.Write(write.change);
  } else if (m_connection) {
    LogWarning(
        "Cannot write a room property: it is too long, too deeply nested or contains an invalid number");
  }
}

void RoomClient::RaiseEvent(int code, RoomTable content, EventCaching caching) {
  if (m_offline && caching == EventCaching::RemoveStored) return;
  if (m_offline && m_room)
    return QueueLocalMessage(
        ToClient::EventRaised{kOfflineActor, static_cast<std::uint8_t>(code), std::move(content)});
  if (m_room && !Send(ToServer::RaiseEvent{static_cast<std::uint8_t>(code), caching, std::move(content)}))
    LogWarning("Cannot send a room event: it is too long, too deeply nested or contains an invalid number");
}

void RoomClient::Call(int target, std::string_view name, RoomValues values) {
  if (!Send(ToServer::Call{target, std::string(name), std::move(values)}))
    LogWarning(
        "Cannot send a call to another player: it is too long, too deeply nested or contains an invalid "
        "number");
}

// ---- The master's scene

void RoomClient::LoadScene(std::string_view name) {
  if (!IsMaster()) return;
  m_room->SetProperties({{std::string(kMasterSceneKey), std::string(name)}});
  m_sceneLoad = World::Current().GetStage().LoadSceneInBackground(name);
}

bool RoomClient::IsLoadingScene() const { return m_sceneLoad && !m_sceneLoad->done; }

float RoomClient::SceneLoadProgress() const {
  if (!m_sceneLoad) return 0;
  return m_sceneLoad->done ? 1 : m_sceneLoad->progress;
}

void RoomClient::LoadMasterSceneIfChanged(const RoomTable& change) {
  const auto scene = change.Get<std::string>(kMasterSceneKey);
  Stage& stage = World::Current().GetStage();
  if (!followMasterScene || m_state == State::LeavingRoom || IsMaster() || scene.empty() ||
      scene == stage.SceneName())
    return;
  constexpr std::array kBattleScenes{"BattleScene", "CoopScene", "MirrorScene", "DungeonScene"};
  if (std::ranges::count(kBattleScenes, scene) == 0 ||
      !HasTemplate("scenes/" + scene))  // the name comes from another client
    return LogWarning("The room's master is loading an unknown scene");
  m_sceneLoad = stage.LoadSceneInBackground(scene);
}

// ---- Received messages, and the room's clock

void RoomClient::ScheduleDispatch() {
  if (std::exchange(m_isDispatchScheduled, true)) return;
  World::Current().Post([this] {
    m_isDispatchScheduled = false;
    if (m_connection) DispatchMessages();
    if (m_connection) ScheduleDispatch();
  });
}

/// Queues a message of this client to itself while offline. It isn't serialised, which makes simulated
/// battles faster. Like a message from the server, it is processed later.
void RoomClient::QueueLocalMessage(ToClient::Any message) { m_localMessages.push_back(std::move(message)); }

bool RoomClient::TryReceive(ToClient::Any& message) {
  if (m_nextLocalMessage < m_localMessages.size()) {
    message = std::move(m_localMessages[m_nextLocalMessage++]);
    return true;
  }
  m_localMessages.clear();
  m_nextLocalMessage = 0;
  while (!m_unreadBytes.empty() || m_connection->TryReceive(m_receivedBytes)) {
    if (m_unreadBytes.empty()) m_unreadBytes = m_receivedBytes;
    if (const auto version = ReadVersionMessage(m_unreadBytes)) {
      m_unreadBytes = {};
      if (*version == kProtocolVersion) continue;
      // The server uses another protocol version. The client then requests a new token, and the reply shows
      // whether the game or the server must be updated.
      message = ToClient::Refused{};
      return true;
    }
    if (ReadNextRoomMessage(m_unreadBytes, message)) return true;
    LogWarning("Invalid room message from the server");
  }
  return false;
}

/// Processes the received messages, except while the room's scene is loading. The objects that receive the
/// messages must exist first.
void RoomClient::DispatchMessages() {
  if (m_isDisconnecting) return Close(DisconnectCause::ByClient);
  if (m_offline && m_state == State::EnteringRoom) {
    m_state = State::InRoom;
    NotifyCallbacks(&RoomCallbacks::OnCreatedRoom);
    NotifyCallbacks(&RoomCallbacks::OnJoinedRoom);
  }
  for (ToClient::Any message;
       m_connection && !m_isDisconnecting && !IsLoadingScene() && TryReceive(message);) {
    const std::shared_ptr<Room> roomInUse = m_room;  // keeps the room alive during the callbacks
    std::visit([this](auto& item) { OnMessage(item); }, message);
  }
  if (!m_connection || m_offline) return;
  if (m_connection->IsLost()) return Close(DisconnectCause::ConnectionLost);
  PingAndSyncClock();
  CallAfterFrame(this, [this] {
    m_objects.SendStatesIfDue();
    SendAllNow();
  });
}

void RoomClient::PingAndSyncClock() {
  const std::int64_t now = World::Current().GetClock().RealMilliseconds();
  if (m_pongCount == 0 || m_onRegionsPinged || now - m_lastPingAt >= kPingIntervalMilliseconds) {
    m_lastPingAt = now;
    Send(ToServer::Ping{now}, Delivery::Latest);
    SendAllNow();
  }
  if (m_pongCount == 0) return;
  SyncClock(m_state == State::SyncingClock);
  if (m_state != State::SyncingClock) return;
  m_state = State::InLobby;
  NotifyCallbacks(&RoomCallbacks::OnConnectedToMaster);
}

/// Adjusts the world's clock to the room's time, which is calculated from the replies to the last pings. Uses
/// the smallest difference between the server's time and the time of sending, because that ping arrived
/// fastest. The difference includes the ping's travel time to the server, which is therefore subtracted. The
/// travel time is half of the round trip, without the frame that passes before this client reads the reply.
void RoomClient::SyncClock(bool begin) {
  constexpr int kFrameMilliseconds = 20;
  Clock& clock = World::Current().GetClock();
  const auto storedPongCount = static_cast<std::ptrdiff_t>(std::min(m_pongCount, kMaxStoredPings));
  const auto least = [=](const auto& last) {
    return *std::min_element(last.begin(), last.begin() + storedPongCount);
  };
  const int travelTime = std::max(0, least(m_roundTrips) - kFrameMilliseconds) / 2;
  std::int64_t now = clock.RealMilliseconds() + least(m_clockOffsets) - travelTime;
  if (m_room) now += kRoomClockStart - m_roomCreatedAt;
  constexpr std::int64_t kMaxRoomTimeMilliseconds = 1 << 30;
  clock.SyncRoomTime(static_cast<std::int32_t>(std::clamp<std::int64_t>(now, 1, kMaxRoomTimeMilliseconds)),
                     begin);
}

}  // namespace Viza
