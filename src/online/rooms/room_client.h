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
#include "online/rooms/lagging_link.h"
#include "online/rooms/room.h"
#include "online/rooms/room_callbacks.h"
#include "online/rooms/room_link.h"
#include "online/rooms/room_objects.h"

namespace Engine {
struct SceneLoad;
}

namespace Viza {

/// Which server the client talks to. Rooms are entered from the lobby.
enum class RoomServer { None, Names, Lobby, Room };

/// This world's connection to the realtime service.
///
/// Whatever it is asked for is answered on a later frame, to the enabled RoomCallbacks, in the order of
/// arrival. A request returns false when it cannot be sent now; then no answer comes.
class RoomClient : public Referable {
 public:
  RoomClient();
  ~RoomClient() override;
  static RoomClient& Instance();  // of the current world

  // ---- Connection
  struct Identity {
    std::string userId, token;
  };
  std::optional<Identity> identity;  // kept for connecting again
  std::string fixedRegion;           // empty: the caller chooses one when the region list has come
  std::string appVersion;            // part of every room's name, so that versions never meet
  float keepAliveInBackground = 0;   // seconds
  bool followMasterScene = false;
  RoomLag lag;  // a bad network to try things on; can be changed at any time

  /// How connections are opened; given when the program is put together.
  void SetLinks(OpenRoomLink open) { m_openLink = std::move(open); }

  bool Connect();
  /// Ends in the state "disconnected", also when there never was a connection.
  void Disconnect();
  bool IsConnected() const { return m_state != State::Away && !m_offline; }
  /// Rooms can be entered, or one is entered.
  bool IsReady() const { return m_state >= State::InLobby; }
  bool IsDisconnected() const { return !m_link || m_offline; }
  /// Why the last try to connect was in vain; nothing once one succeeds.
  const std::optional<RoomObstacle>& Obstacle() const { return m_obstacle; }
  RoomServer Server() const;
  const std::string& Region() const { return m_region; }
  const std::vector<RoomRegion>& Regions() const { return m_regions; }
  /// Measures the regions' pings, then calls back.
  void PingRegions(const Referable* owner, std::function<void()> done);
  void ConnectToRegion(std::string_view code);
  int RoundTripTime() const { return m_roundTripTime; }  // milliseconds
  /// For the moment before the application sleeps.
  void SendAllNow();
  /// While it sleeps: holds the connection for `keepAliveInBackground` seconds.
  void KeepAlive(double secondsAsleep);

  /// A room of one member without a connection, where everything works as in others. It can be switched
  /// only while disconnected.
  bool SetOffline(bool offline);
  bool IsOffline() const { return m_offline; }

  // ---- Rooms
  bool CreateRoom(std::string_view name, RoomOptions options = {});
  bool JoinRoom(std::string_view name);
  bool JoinOrCreateRoom(std::string_view name, RoomOptions options = {});
  /// Takes back the own place in a room, as the same user.
  bool RejoinRoom(std::string_view name);
  bool LeaveRoom();
  Room* CurrentRoom() const { return m_room.get(); }
  bool IsInRoom() const { return m_room != nullptr; }
  bool IsMaster() const { return m_room && m_room->m_localActor == m_room->m_masterActor; }

  /// Tells everybody in the room, this client included.
  void RaiseEvent(int code, RoomTable content, Keeping keeping = Keeping::Pass);

  /// The things that all members have: monsters, aids …
  RoomObjects& Objects() { return m_objects; }

  /// The master's scene; the other members load it too. It is told to those who enter later.
  void LoadScene(std::string_view name);
  /// How far the scene load of the room is: 0 before the first, exactly 1 when it is done.
  float SceneProgress() const;
  bool IsLoadingScene() const;

 private:
  friend class Room;
  friend class RoomMember;
  friend class RoomCallbacks;
  friend class RoomObjects;

  enum class State {  // in the order of the way into a room
    Away,             // without a service, or it hasn't answered yet
    Choosing,         // a region
    Arriving,         // in the region: the service's time isn't known yet
    InLobby,
    Entering,  // a room; offline it is there at once, and only the news is to come
    InRoom,
    Leaving,  // in the room by name only: this client acts for nobody any more
  };

  bool Enter(Entering how, std::string_view name, RoomOptions options);
  void SetOpen(bool isOpen);
  void GiveMaster(int actor);
  void Call(int target, std::string_view name, RoomValues values);
  void Write(RoomProperties& properties, int target, RoomTable change, bool forward);
  template <class Kind>
  bool Send(const Kind& ask, Delivery delivery = Delivery::Sure);
  void Close(DisconnectCause cause);

  bool Next(News::Any& news);
  void TellSelf(News::Any news);
  void KeepDispatching();
  void Dispatch();
  void KeepTime();
  void SteerClock(bool begin);
  void FollowScene(const RoomTable& change);

  void Hear(News::Welcome&);
  void Hear(News::Refused&);
  void Hear(News::Replaced&);
  void Hear(News::Pong&);
  void Hear(News::Entered&);
  void Hear(News::NotEntered&);
  void Hear(News::Left&);
  void Hear(News::PresenceChanged&);
  void Hear(News::MasterChanged&);
  void Hear(News::OpenChanged&);
  void Hear(News::Changed&);
  void Hear(News::Raised&);
  void Hear(News::Instantiated& news) { m_objects.Hear(news); }
  void Hear(News::Destroyed& news) { m_objects.Hear(news); }
  void Hear(News::Stream& news) { m_objects.Hear(news); }
  void Hear(News::Called&);
  void Hear(News::Pushed&);
  void EnterRoom(News::Entered& news);
  void EndRoom();
  template <class... Args, class... Given>
  void Tell(void (RoomCallbacks::*call)(Args...), Given&&... given);

  OpenRoomLink m_openLink;
  std::unique_ptr<RoomLink> m_link;
  std::optional<RoomObstacle> m_obstacle;
  State m_state{};
  bool m_offline = false;      // there is no service: the room is this client's own
  bool m_closing = false;      // before it hears anything more
  bool m_dispatching = false;  // in the next frame
  std::string m_region, m_roomName;
  std::vector<RoomRegion> m_regions;
  Callback<> m_regionsPinged;

  static constexpr std::size_t kPings = 16;
  std::array<std::int64_t, kPings> m_offsets{};  // service time minus own time, as the last pings showed it
  std::array<int, kPings> m_roundTrips{};
  std::size_t m_pongs = 0;
  std::int64_t m_lastPing = 0;
  int m_roundTripTime = 0;
  std::int64_t m_roomStart = 0;

  std::shared_ptr<Room> m_room;
  RoomObjects m_objects{*this};
  std::shared_ptr<SceneLoad> m_sceneLoad;
  std::vector<Ref<RoomCallbacks>> m_callbacks;
  Bytes m_in;
  std::vector<News::Any> m_ownNews;  // offline: what this client has asked for
  std::size_t m_heardOwn = 0;        // so many of them
};

template <class Kind>
bool RoomClient::Send(const Kind& ask, Delivery delivery) {
  if (m_offline) return true;  // nobody else is there
  Bytes message;
  if (!m_link || !WriteRoomMessage<Ask::Any>(ask, message) || message.size() > kLongestRoomMessage)
    return false;
  m_link->Send(std::move(message), delivery);
  return true;
}

template <class... Args, class... Given>
void RoomClient::Tell(void (RoomCallbacks::*call)(Args...), Given&&... given) {
  const boost::container::small_vector<Ref<RoomCallbacks>, 8> targets(m_callbacks.begin(), m_callbacks.end());
  for (const Ref<RoomCallbacks>& target : targets)  // one may come or go meanwhile
    if (target && target->IsActiveAndEnabled()) Guard("room news", [&] { ((*target).*call)(given...); });
}

}  // namespace Viza
