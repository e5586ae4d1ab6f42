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

static constexpr std::int32_t kPingInterval = 1'000;

static constexpr std::int32_t kOnlyActor = 1;

/// Replaces the connection while offline.
class OfflineLink : public RoomConnection {
 public:
  void Send(Bytes, Delivery) override {}
  bool Next(Bytes&) override { return false; }
  bool IsLost() const override { return false; }
};

static PerWorld<RoomClient> s_client;

RoomClient& RoomClient::Instance() { return s_client; }
RoomClient::RoomClient() = default;
RoomClient::~RoomClient() = default;

void RoomCallbacks::OnEnabled() { RoomClient::Instance().m_callbacks.emplace_back(this); }
void RoomCallbacks::OnDisabled() { std::erase(RoomClient::Instance().m_callbacks, Ref<RoomCallbacks>(this)); }

// ---- Connection

bool RoomClient::Connect() {
  if (m_offline) Close(DisconnectCause::ByClient);
  if (m_link || !identity || !m_openLink) return false;
  std::unique_ptr<RoomConnection> link = m_openLink();
  if (!link) return false;
  m_link = std::make_unique<LaggingLink>(std::move(link), lag);
  m_link->Send(WriteVersionMessage(), Delivery::Sure);
  Send(ToServer::Hello{identity->userId, identity->token});
  KeepDispatching();
  return true;
}

void RoomClient::Disconnect() {
  m_closing = m_link != nullptr;
  m_obstacle.reset();  // the next attempt starts without an old error
}

void RoomClient::Close(DisconnectCause cause) {
  if (cause == DisconnectCause::ConnectionLost && (m_obstacle = m_link->Obstacle()))
    LogWarning(m_obstacle->address + (m_obstacle->isCrowd
                                          ? " accepts no more connections from this network address"
                                          : " does not answer over UDP"));
  m_link.reset();
  m_state = State::Away;
  m_closing = false;
  EndRoom();
  m_regionsPinged.Clear();
  m_pongs = 0;
  m_ownNews.clear();
  m_nextLocalMessage = 0;
  if (!std::exchange(m_offline, false)) Tell(&RoomCallbacks::OnDisconnected, cause);
}

bool RoomClient::SetOffline(bool offline) {
  if (offline == m_offline) return true;
  if (!offline) {
    Close(DisconnectCause::ByClient);
  } else {
    if (m_link) return false;
    m_link = std::make_unique<OfflineLink>();
    m_offline = true;
    m_state = State::InLobby;
    KeepDispatching();
  }
  return true;
}

RoomServer RoomClient::Server() const {
  if (m_state >= State::InRoom) return RoomServer::Room;
  if (m_state >= State::InLobby) return RoomServer::Lobby;
  return m_state == State::Away ? RoomServer::None : RoomServer::Names;
}

void RoomClient::PingRegions(const Referable* owner, std::function<void()> done) {
  m_regionsPinged.Set(owner, std::move(done));
}

void RoomClient::ConnectToRegion(std::string_view code) {
  if (Server() != RoomServer::Names) return;
  m_region = code;
  m_state = State::Arriving;
}

void RoomClient::SendAllNow() {
  if (m_link) m_link->Flush();
}

void RoomClient::KeepAlive(double secondsAsleep) {
  if (m_link && secondsAsleep < keepAliveInBackground) m_link->KeepAlive();
}

// ---- Rooms

bool RoomClient::Enter(EnterMode how, std::string_view name, RoomOptions options) {
  if (m_state != State::InLobby || m_closing) return false;
  m_roomName = name;
  if (m_offline) {
    ToClient::Entered room{
        .isNew = true, .firstNumber = 1, .actor = kOnlyActor, .master = kOnlyActor, .startedAt = 0};
    room.maxPlayers = options.maxPlayers;
    room.isOpen = options.isOpen;
    room.members = {{kOnlyActor, Presence::Active, identity ? identity->userId : "offline", {}}};
    room.properties = std::move(options.properties);
    EnterRoom(room);  // immediately, because callers write their first properties right away
    World::Current().GetClock().SetRoomMilliseconds(kRoomClockStart);
  } else if (name.empty() || !Send(ToServer::Enter{how, std::string(name), std::move(options)})) {
    return false;
  }
  m_state = State::Entering;
  return true;
}

bool RoomClient::CreateRoom(std::string_view name, RoomOptions options) {
  return Enter(EnterMode::Create, name, std::move(options));
}
bool RoomClient::JoinRoom(std::string_view name) { return Enter(EnterMode::Join, name, {}); }
bool RoomClient::JoinOrCreateRoom(std::string_view name, RoomOptions options) {
  return Enter(EnterMode::JoinOrCreate, name, std::move(options));
}
bool RoomClient::RejoinRoom(std::string_view name) { return Enter(EnterMode::Rejoin, name, {}); }

bool RoomClient::LeaveRoom() {
  if (m_state == State::Leaving) return true;  // the client has already asked to leave
  if (!m_room || !Send(ToServer::Leave{})) return false;
  if (m_offline) QueueLocalMessage(ToClient::Left{});
  m_room->m_masterActor = 0;
  m_state = State::Leaving;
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
  m_objects.Stream();
  if (Send(ToServer::GiveMaster{actor})) m_room->m_masterActor = actor;
}

void RoomClient::Write(RoomProperties& properties, int target, RoomTable change, bool forward) {
  if (m_offline) {
    properties.Write(change);
    return QueueLocalMessage(ToClient::Changed{kOnlyActor, target, std::move(change)});
  }
  const ToServer::Write write{target, forward, std::move(change)};
  if (Send(write)) {
    properties.Write(write.change);
  } else if (m_link) {
    LogWarning(
        "Cannot write a room property: it is too long, too deeply nested or contains an invalid number");
  }
}

void RoomClient::RaiseEvent(int code, RoomTable content, EventCaching keeping) {
  if (m_offline && keeping == EventCaching::RemoveStored) return;
  if (m_offline && m_room)
    return QueueLocalMessage(
        ToClient::Raised{kOnlyActor, static_cast<std::uint8_t>(code), std::move(content)});
  if (m_room && !Send(ToServer::Raise{static_cast<std::uint8_t>(code), keeping, std::move(content)}))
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
  m_room->SetProperties({{std::string(kMasterScene), std::string(name)}});
  m_sceneLoad = World::Current().GetStage().LoadSceneInBackground(name);
}

bool RoomClient::IsLoadingScene() const { return m_sceneLoad && !m_sceneLoad->done; }

float RoomClient::SceneProgress() const {
  if (!m_sceneLoad) return 0;
  return m_sceneLoad->done ? 1 : m_sceneLoad->progress;
}

void RoomClient::FollowScene(const RoomTable& change) {
  const auto scene = change.Get<std::string>(kMasterScene);
  Stage& stage = World::Current().GetStage();
  if (!followMasterScene || m_state == State::Leaving || IsMaster() || scene.empty() ||
      scene == stage.SceneName())
    return;
  constexpr std::array kBattles{"BattleScene", "CoopScene", "MirrorScene", "DungeonScene"};
  if (std::ranges::count(kBattles, scene) == 0 ||
      !HasTemplate("scenes/" + scene))  // the name comes from another client
    return LogWarning("The room's master is loading an unknown scene");
  m_sceneLoad = stage.LoadSceneInBackground(scene);
}

// ---- Received messages, and the room's clock

void RoomClient::KeepDispatching() {
  if (std::exchange(m_dispatching, true)) return;
  World::Current().Post([this] {
    m_dispatching = false;
    if (m_link) Dispatch();
    if (m_link) KeepDispatching();
  });
}

/// Queues a message of this client to itself while offline. It isn't serialised, which makes simulated
/// battles faster. Like a message from the server, it is processed later.
void RoomClient::QueueLocalMessage(ToClient::Any news) { m_ownNews.push_back(std::move(news)); }

bool RoomClient::Next(ToClient::Any& news) {
  if (m_nextLocalMessage < m_ownNews.size()) {
    news = std::move(m_ownNews[m_nextLocalMessage++]);
    return true;
  }
  m_ownNews.clear();
  m_nextLocalMessage = 0;
  while (m_link->Next(m_in)) {
    if (const auto conversation = ReadVersionMessage(m_in)) {
      if (*conversation == kProtocolVersion) continue;
      // The server uses another protocol version. The client then requests a new token, and the reply shows
      // whether the game or the server must be updated.
      news = ToClient::Refused{};
      return true;
    }
    if (ReadRoomMessage(m_in, news)) return true;
    LogWarning("Invalid room message from the server");
  }
  return false;
}

/// Processes the received messages, except while the room's scene is loading. The objects that receive the
/// messages must exist first.
void RoomClient::Dispatch() {
  if (m_closing) return Close(DisconnectCause::ByClient);
  if (m_offline && m_state == State::Entering) {
    m_state = State::InRoom;
    Tell(&RoomCallbacks::OnCreatedRoom);
    Tell(&RoomCallbacks::OnJoinedRoom);
  }
  for (ToClient::Any news; m_link && !m_closing && !IsLoadingScene() && Next(news);) {
    const std::shared_ptr<Room> heardOf = m_room;  // keeps the room alive during the callbacks
    std::visit([this](auto& item) { Hear(item); }, news);
  }
  if (!m_link || m_offline) return;
  if (m_link->IsLost()) return Close(DisconnectCause::ConnectionLost);
  KeepTime();
  CallAfterFrame(this, [this] {
    m_objects.StreamNowAndThen();
    SendAllNow();
  });
}

void RoomClient::KeepTime() {
  const std::int64_t now = World::Current().GetClock().SystemMilliseconds();
  if (m_pongs == 0 || m_regionsPinged || now - m_lastPing >= kPingInterval) {
    m_lastPing = now;
    Send(ToServer::Ping{now}, Delivery::Latest);
    SendAllNow();
  }
  if (m_pongs == 0) return;
  SyncClock(m_state == State::Arriving);
  if (m_state != State::Arriving) return;
  m_state = State::InLobby;
  Tell(&RoomCallbacks::OnConnectedToMaster);
}

/// Adjusts the world's clock to the room's time, which is calculated from the replies to the last pings. Uses
/// the smallest difference between the server's time and the time of sending, because that ping arrived
/// fastest. The difference includes the ping's travel time to the server, which is therefore subtracted. The
/// travel time is half of the round trip, without the frame that passes before this client reads the reply.
void RoomClient::SyncClock(bool begin) {
  constexpr int kFrame = 20;
  Clock& clock = World::Current().GetClock();
  const auto pongs = static_cast<std::ptrdiff_t>(std::min(m_pongs, kPings));
  const auto least = [=](const auto& last) { return *std::min_element(last.begin(), last.begin() + pongs); };
  const int wayThere = std::max(0, least(m_roundTrips) - kFrame) / 2;
  std::int64_t now = clock.SystemMilliseconds() + least(m_offsets) - wayThere;
  if (m_room) now += kRoomClockStart - m_roomStart;
  constexpr std::int64_t kLongestRoom = 1 << 30;
  clock.SyncRoomTime(static_cast<std::int32_t>(std::clamp<std::int64_t>(now, 1, kLongestRoom)), begin);
}

}  // namespace Viza
