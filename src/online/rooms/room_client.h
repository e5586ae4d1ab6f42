#pragma once
#include <array>
#include <boost/container/small_vector.hpp>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/event.h"
#include "engine/log.h"
#include "engine/ref.h"
#include "online/rooms/lagging_connection.h"
#include "online/rooms/room.h"
#include "online/rooms/room_callbacks.h"
#include "online/rooms/room_connection.h"
#include "online/rooms/room_objects.h"

namespace Engine {
struct SceneLoad;
}

namespace Viza {

/// The part of the room service that the client has reached. In `RegionSelection`, it chooses a region; from
/// the `Lobby`, it enters rooms.
enum class RoomServer { None, RegionSelection, Lobby, Room };

/// This world's connection to the room service.
///
/// The results of requests are reported to the enabled RoomCallbacks after the request has returned, in the
/// order of arrival. A request returns false if it can't be sent now; then there is no result.
class RoomClient : public Referable {
 public:
  RoomClient();
  ~RoomClient() override;
  static RoomClient& Instance();  // the current World's instance

  // ---- Connection
  struct Identity {
    std::string userId, token;
  };
  std::optional<Identity> identity;  // used for signing in, also when connecting again
  // The region to connect to. If empty, call ConnectToRegion after OnRegionListReceived.
  std::string fixedRegion;
  std::string appVersion;
  float backgroundKeepAliveSeconds = 0;  // see KeepAlive
  bool followMasterScene = false;
  RoomLag simulatedLag;  // simulates a bad network; can be changed at any time

  /// Sets how connections are opened.
  void SetConnectionFactory(RoomConnectionFactory factory) { m_connectionFactory = std::move(factory); }

  bool Connect();
  /// Disconnects after the calling function has returned, if there is a connection.
  void Disconnect();
  bool IsConnected() const { return m_state != State::Disconnected && !m_offline; }
  /// Whether the client has reached the lobby. Still true in a room.
  bool IsReady() const { return m_state >= State::InLobby; }
  bool IsDisconnected() const { return !m_connection || m_offline; }
  /// The network problem that prevented the last connection; empty after a successful one.
  const std::optional<ConnectError>& GetConnectError() const { return m_connectError; }
  RoomServer ReachedServer() const;
  const std::string& Region() const { return m_region; }
  const std::vector<RoomRegion>& Regions() const { return m_regions; }
  /// Measures the pings of the regions, then calls `done`.
  void PingRegions(const Referable* owner, std::function<void()> done);
  void ConnectToRegion(std::string_view code);
  int RoundTripTime() const { return m_roundTripTime; }  // milliseconds
  /// Sends all waiting messages now, for example before the application sleeps.
  void SendAllNow();
  /// Must be called regularly while no frames run, for example because the window is minimised. Keeps the
  /// connection alive for at most `backgroundKeepAliveSeconds` seconds.
  void KeepAlive(double secondsAsleep);

  /// Switches offline mode on or off. Offline, CreateRoom makes a room without a server, and this client is
  /// its only member. Returns false if offline mode can't be switched on, because there is a connection.
  bool SetOffline(bool offline);
  bool IsOffline() const { return m_offline; }

  // ---- Rooms
  bool CreateRoom(std::string_view name, RoomOptions options = {});
  bool JoinRoom(std::string_view name);
  bool JoinOrCreateRoom(std::string_view name, RoomOptions options = {});
  /// Returns to the room, if it still has this user as an inactive member.
  bool RejoinRoom(std::string_view name);
  bool LeaveRoom();
  Room* CurrentRoom() const { return m_room.get(); }
  bool IsInRoom() const { return m_room != nullptr; }
  bool IsMaster() const { return m_room && m_room->m_localActor == m_room->m_masterActor; }

  /// Sends an event to all members, including this client, or removes stored events, depending on `caching`.
  /// The server only accepts this from the master.
  void RaiseEvent(int code, RoomTable content, EventCaching caching = EventCaching::SendOnly);

  /// The objects that all members have, such as monsters.
  RoomObjects& Objects() { return m_objects; }

  /// Loads a scene as the master. Other members with `followMasterScene` load it too, including those who
  /// enter later.
  void LoadScene(std::string_view name);
  /// Progress of loading the room's scene: 0 before a scene is loading, exactly 1 when it is loaded.
  float SceneLoadProgress() const;
  bool IsLoadingScene() const;

 private:
  friend class Room;
  friend class RoomMember;
  friend class RoomCallbacks;
  friend class RoomObjects;

  enum class State {  // in the order of entering a room
    Disconnected,     // disconnected, or the server hasn't replied yet
    ChoosingRegion,   // no region is chosen yet
    SyncingClock,     // in the region, but the server's time isn't known yet
    InLobby,
    EnteringRoom,  // waiting for the room; offline it already exists, and only the callbacks are still due
    InRoom,
    LeavingRoom,  // LeaveRoom was called, but the room still exists here
  };

  bool RequestRoom(EnterMode mode, std::string_view name, RoomOptions options);
  void SetOpen(bool isOpen);
  void GiveMaster(int actor);
  void Call(int target, std::string_view name, RoomValues values);
  void WriteProperties(RoomProperties& properties, int target, RoomTable change, bool forward);
  template <class Kind>
  bool Send(const Kind& request, Delivery delivery = Delivery::Reliable);
  void Close(DisconnectCause cause);

  bool TryReceive(ToClient::Any& message);
  void QueueLocalMessage(ToClient::Any message);
  void ScheduleDispatch();
  void DispatchMessages();
  void PingAndSyncClock();
  void SyncClock(bool begin);
  void LoadMasterSceneIfChanged(const RoomTable& change);

  void OnMessage(ToClient::SignedIn&);
  void OnMessage(ToClient::Refused&);
  void OnMessage(ToClient::Replaced&);
  void OnMessage(ToClient::Pong&);
  void OnMessage(ToClient::Entered&);
  void OnMessage(ToClient::NotEntered&);
  void OnMessage(ToClient::Left&);
  void OnMessage(ToClient::PresenceChanged&);
  void OnMessage(ToClient::MasterChanged&);
  void OnMessage(ToClient::OpenChanged&);
  void OnMessage(ToClient::PropertiesChanged&);
  void OnMessage(ToClient::EventRaised&);
  void OnMessage(ToClient::Instantiated& message) { m_objects.OnMessage(message); }
  void OnMessage(ToClient::Destroyed& message) { m_objects.OnMessage(message); }
  void OnMessage(ToClient::ObjectStates& message) { m_objects.OnMessage(message); }
  void OnMessage(ToClient::Called&);
  void OnMessage(ToClient::PushMessage&);
  void BeginRoom(ToClient::Entered& message);
  void EndRoom();
  template <class... Args, class... Given>
  void NotifyCallbacks(void (RoomCallbacks::*call)(Args...), Given&&... given);

  RoomConnectionFactory m_connectionFactory;
  std::unique_ptr<RoomConnection> m_connection;
  std::optional<ConnectError> m_connectError;
  State m_state{};
  bool m_offline = false;
  bool m_isDisconnecting = false;      // the client will disconnect before it processes more messages
  bool m_isDispatchScheduled = false;  // DispatchMessages is scheduled for the next frame
  std::string m_region, m_roomName;
  std::vector<RoomRegion> m_regions;
  Callback<> m_onRegionsPinged;

  static constexpr std::size_t kMaxStoredPings = 16;
  /// Server time minus own time, for each of the last pings.
  std::array<std::int64_t, kMaxStoredPings> m_clockOffsets{};
  std::array<int, kMaxStoredPings> m_roundTrips{};
  std::size_t m_pongCount = 0;
  std::int64_t m_lastPingAt = 0;
  int m_roundTripTime = 0;
  std::int64_t m_roomCreatedAt = 0;

  std::shared_ptr<Room> m_room;
  RoomObjects m_objects{*this};
  std::shared_ptr<SceneLoad> m_sceneLoad;
  std::vector<Ref<RoomCallbacks>> m_callbacks;
  Bytes m_receivedBytes;
  std::span<const std::uint8_t> m_unreadBytes;  // the messages in `m_receivedBytes` that aren't processed yet
  std::vector<ToClient::Any> m_localMessages;   // offline: what this client has sent to itself
  std::size_t m_nextLocalMessage = 0;           // how many of `m_localMessages` are processed
};

template <class Kind>
bool RoomClient::Send(const Kind& request, Delivery delivery) {
  if (m_offline) return true;  // there are no other members
  Bytes message;
  if (!m_connection || !WriteRoomMessage<ToServer::Any>(request, message) ||
      message.size() > kMaxRoomMessageBytes)
    return false;
  m_connection->Send(std::move(message), delivery);
  return true;
}

template <class... Args, class... Given>
void RoomClient::NotifyCallbacks(void (RoomCallbacks::*call)(Args...), Given&&... given) {
  // A copy, because callbacks may be added or removed meanwhile.
  const boost::container::small_vector<Ref<RoomCallbacks>, 8> targets(m_callbacks.begin(), m_callbacks.end());
  for (const Ref<RoomCallbacks>& target : targets)
    if (target && target->IsActiveAndEnabled())
      CatchAndLog("Error in a room callback", [&] { ((*target).*call)(given...); });
}

}  // namespace Viza
