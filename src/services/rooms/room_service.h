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
#include "services/rooms/room_service_host.h"

namespace Viza {

enum class FriendsHostStatus;
struct RoomUpdate;
struct RoomSeat;

/// Serves the realtime clients: manages the rooms with their members, properties and events.
///
/// It knows connections only by number; the caller transports the messages. Times are in milliseconds of the
/// server's clock. Messages of chat connections arrive here too, and are passed on to ChatService.
class RoomService {
 public:
  using Send = std::function<void(int connection, const Bytes& message, Delivery delivery)>;

  RoomService(RoomServiceHost& host, Send send);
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

  RoomServiceHost& m_host;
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
