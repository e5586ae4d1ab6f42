#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "online/rooms/room_connection.h"
#include "online/rooms/room_messages.h"
#include "services/chat/chat_service.h"
#include "services/rooms/room_result.h"
#include "services/usage_limits.h"

namespace Viza {

enum class FriendsHostStatus;
struct RoomUpdate;
struct RoomSeat;

/// Connects the room service to the rest of the server.
struct RoomServiceHost {
  std::function<bool(const std::string& user, const std::string& token)> isValidUser;
  /// Returns the network address of a connection, or an empty text if the client runs in the server's
  /// process.
  std::function<std::string(int connection)> addressOf = [](int) { return std::string(); };
  /// Counts a client's attempt to enter a room. Returns false if there have been too many lately.
  std::function<bool(const RequestOrigin&)> tryCountEntry = [](auto&) { return true; };
  /// Whether the user may enter the room, and create it if `mayCreate` is set.
  std::function<bool(const std::string& user, const std::string& room, bool mayCreate)> canEnter =
      [](auto&, auto&, bool) { return true; };
  /// Called when a player has entered the room before the battle.
  std::function<void(const std::string& room, const std::string& user)> onEntered = [](auto&, auto&) {};
  /// Returns a reservation that limits the room's memory. Rooms opened from the same network address have a
  /// common limit.
  std::function<Quota::Reservation(const std::string& room)> makeMemoryReservation = [](auto&) {
    return Quota::Reservation();
  };
  /// Whether the players must prepare a battle as BattlePreparation says. If not, it begins as soon as both
  /// are ready.
  bool requiresPreparation = true;
  /// Returns how long ago the players of the room were matched, in milliseconds. 0 for friends, who meet in
  /// the room.
  std::function<std::int64_t(const std::string& room)> getMillisecondsSinceMatch = [](auto&) { return 0; };
  /// Called when a player leaves the room before the battle, or loses the connection.
  std::function<void(const std::string& room, const std::string& user)> onLeftBeforeBattle = [](auto&,
                                                                                                auto&) {};
  /// Called when either player leaves the room before the battle, if `user` has delayed the start more than
  /// the other player.
  std::function<void(const std::string& room, const std::string& user)> onBattleDelayed = [](auto&, auto&) {};
  /// Called if no battle can take place, and neither player is responsible: there is no memory for the room,
  /// or both were too slow.
  std::function<void(const std::string& room)> onMatchFailed = [](auto&) {};
  std::function<void(const std::string& room)> onRoomCreated = [](auto&) {};
  struct ClosedRoom {
    std::string name;
    std::vector<std::string> users;  // the players of a battle that began there but has no result
  };
  std::function<void(const ClosedRoom&)> onRoomClosed = [](auto&) {};
  /// Whether the user is a bot. Bots may play in several rooms at the same time.
  std::function<bool(const std::string& user)> isBot = [](auto&) { return false; };
  /// Saves the result of a battle. Returns false if that isn't possible at the moment; then it is called
  /// again later.
  std::function<bool(RoomResult&)> saveResult = [](auto&) { return true; };
  std::function<void(const std::string& room, const std::vector<std::string>& users)> onBattleStarted =
      [](auto&, auto&) {};
  /// Whether the user has a ticket or season pass for a co-op game, or a heart for a dungeon. False for other
  /// modes.
  std::function<bool(const std::string& user, const RoomName& game)> hasTicket = [](auto&, auto&) {
    return false;
  };
  /// Corrects a change of a member's properties, so that players can't publish false values, such as trophies
  /// that they don't have.
  std::function<void(const std::string& user, const std::string& room, const RoomTable& properties,
                     const RoomTable& member, RoomTable& change)>
      correctProperties;
  RoomTexts regions = {"asia", "kr", "usw"};
  ChatHost chat = {};
};

/// Serves the realtime clients: manages the rooms with their members, properties and events.
///
/// It knows connections only by number; the caller transports the messages. Times are in milliseconds of the
/// server's clock. Messages of chat connections arrive here too, and are passed on to ChatService.
class RoomService {
 public:
  using Send = std::function<void(int connection, const Bytes& message, Delivery delivery)>;

  RoomService(RoomServiceHost host, Send send);
  ~RoomService();

  void Receive(int connection, std::span<const std::uint8_t> message, std::int64_t nowMilliseconds);
  /// Call it when a connection is lost. A player who was in a battle can return to it for a while.
  void OnConnectionLost(int connection, std::int64_t nowMilliseconds);
  /// Call it in each turn. Once a second, it checks the battles and removes expired places and rooms.
  void Step(std::int64_t nowMilliseconds);
  /// The room of a battle to which the user can return; empty if there is none.
  std::string FindReservedRoom(const std::string& user) const;
  /// Returns whether the owner of a friends' room waits in it, may come back, or is gone. `user` is the
  /// owner, `code` the room's code.
  FriendsHostStatus GetHostStatus(const std::string& user, const std::string& code,
                                  std::int64_t nowMilliseconds) const;
  /// Ends the user's connections, and gives up their places in all rooms. Call it when the user may no longer
  /// sign in.
  void SignOut(const std::string& user, std::int64_t nowMilliseconds);
  /// Sends the message to the user if they are connected.
  void SendPushMessage(const std::string& user, const ToClient::PushMessage& message);

 private:
  struct Room;
  struct Session {
    std::string user;  // empty while the client isn't signed in
    Room* room = nullptr;
    RoomSeat* member = nullptr;
    std::int64_t lastMessageAt = 0;
    std::int64_t outsideRoomSince = 0;  // when the client signed in or last left a room
    bool IsMaster() const;
  };

  bool Handle(Session& session, int connection, ToServer::Hello& request, std::int64_t nowMilliseconds);
  bool Handle(Session& session, int connection, ToServer::Ping& request, std::int64_t nowMilliseconds);
  bool Handle(Session& session, int connection, ToServer::EnterRoom& request, std::int64_t nowMilliseconds);
  bool Handle(Session& session, int connection, ToServer::LeaveRoom& request, std::int64_t nowMilliseconds);
  bool Handle(Session& session, int connection, ToServer::WriteProperties& request,
              std::int64_t nowMilliseconds);
  bool Handle(Session& session, int connection, ToServer::RaiseEvent& request, std::int64_t nowMilliseconds);
  bool Handle(Session& session, int connection, ToServer::GiveMaster& request, std::int64_t nowMilliseconds);
  bool Handle(Session& session, int connection, ToServer::SetOpen& request, std::int64_t nowMilliseconds);
  bool Handle(Session& session, int connection, ToServer::Instantiate& request, std::int64_t nowMilliseconds);
  bool Handle(Session& session, int connection, ToServer::Destroy& request, std::int64_t nowMilliseconds);
  bool Handle(Session& session, int connection, ToServer::ObjectStates& request,
              std::int64_t nowMilliseconds);
  bool Handle(Session& session, int connection, ToServer::Call& request, std::int64_t nowMilliseconds);

  ChatHost MakeChatHost() const;
  template <class Kind>
  void SendTo(int connection, const Kind& message, Delivery delivery = Delivery::Reliable);
  template <class Kind>
  void Broadcast(const Room& room, const Kind& message, const RoomSeat* except = nullptr,
                 Delivery delivery = Delivery::Reliable);
  std::map<std::string, std::unique_ptr<Room>, std::less<>>::iterator FindRoom(const std::string& name);
  void UpdateDungeonLevel(Room& room, const RoomSeat& newcomer);
  /// Returns null if there isn't enough memory.
  Room* CreateRoom(const std::string& creator, ToServer::EnterRoom& request, std::int64_t nowMilliseconds);
  void SignOutOtherSessions(const std::string& user, int newest, std::int64_t nowMilliseconds);
  bool TryLeaveOtherRooms(const std::string& user, const Room* room, std::int64_t nowMilliseconds);
  static void SetMaster(Room& room, int actor);
  void OnMemberEntered(Room& room, RoomSeat& member, bool isNew);
  void SendContent(const Room& room, int connection);
  void SetPresence(Room& room, RoomSeat& member, Presence presence, std::int64_t nowMilliseconds);
  void ReplaceMaster(Room& room);
  void BeginPreparation(Room& room, std::int64_t nowMilliseconds);
  void EndFailedPreparation(Room& room, std::int64_t nowMilliseconds);
  void StartBattle(Room& room, std::int64_t nowMilliseconds);
  void CloseRoom(Room& room, std::int64_t nowMilliseconds);
  /// Saves the result. Also corrects the values in `result`, and adds some from the accounts. If the result
  /// can't be saved now, leaves the values unchanged, and keeps the result in `m_unsavedResults` for another
  /// attempt.
  void SaveResult(RoomResult& result);
  void ApplyUpdate(Room& room, const RoomUpdate& update);
  void HandleReportedEnd(Room& room, const RoomSeat& reporter, const RoomTable& reported,
                         std::int64_t nowMilliseconds);
  RoomTable RejectForbiddenProperties(const Room& room, const RoomSeat& writer,
                                      ToServer::WriteProperties& request, const RoomTable& table);
  /// Logs the sender and the reason of the first dropped message in a minute; the others are only counted.
  /// `sender` is empty if the client isn't signed in.
  void RecordDroppedMessage(const std::string& sender, std::string_view reason);

  RoomServiceHost m_host;
  Send m_send;
  ChatService m_chat;
  std::map<std::string, std::unique_ptr<Room>, std::less<>> m_rooms;
  std::unordered_map<int, Session> m_sessions;
  std::vector<RoomResult> m_unsavedResults;
  std::int64_t m_nextCheckAt = 0;
  std::int64_t m_nextLogAt = 0;
  int m_droppedMessageCount = 0;  // messages dropped in the current minute
  Bytes m_sendBuffer;
};

}  // namespace Viza
