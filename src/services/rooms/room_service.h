#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "online/rooms/room_link.h"
#include "online/rooms/room_messages.h"
#include "services/budgets.h"
#include "services/chat/chat_service.h"
#include "services/rooms/room_result.h"

namespace Viza {

enum class FriendsHost;
struct BattleOrders;
struct RoomSeat;

/// What the room service needs from the program around it.
struct RoomServiceHost {
  std::function<bool(const std::string& user, const std::string& token)> isUser;
  /// The network address behind a connection; empty for this process.
  std::function<std::string(int connection)> addressOf = [](int) { return std::string(); };
  /// False when somebody has knocked at too many rooms lately.
  std::function<bool(const Asker&)> mayKnock = [](auto&) { return true; };
  /// Whether the user has been sent to the room.
  std::function<bool(const std::string& user, const std::string& room)> mayEnter = [](auto&, auto&) {
    return true;
  };
  /// What counts for whoever has asked for the room.
  std::function<Stock::Share(const std::string& room)> memoryFor = [](auto&) { return Stock::Share(); };
  /// He has come, and lets the other wait until that one gives up.
  std::function<void(const std::string& room, const std::string& user)> keepsWaiting = [](auto&, auto&) {};
  std::function<void(const std::string& room)> roomIsMade = [](auto&) {};
  struct GoneRoom {
    std::string name;
    std::vector<std::string> users;  // of a battle that has begun there and was never counted
  };
  std::function<void(const GoneRoom&)> roomIsGone = [](auto&) {};
  /// Whether the user may play in several rooms at a time.
  std::function<bool(const std::string& user)> isBot = [](auto&) { return false; };
  /// A battle has ended. False when nothing can be saved at the moment; then it comes again.
  std::function<bool(RoomResult&)> battleEnded = [](auto&) { return true; };
  /// These players stand in their battle.
  std::function<void(const std::string& room, const std::vector<std::string>& users)> battleBegun =
      [](auto&, auto&) {};
  /// Whether the user has a ticket for the game that he begins.
  std::function<bool(const std::string& user, const RoomName& game)> hasTicket = [](auto&, auto&) {
    return false;
  };
  /// Puts the truth into a change of a member's properties, where it tells of the user's account.
  std::function<void(const std::string& user, const std::string& room, const RoomTable& properties,
                     const RoomTable& member, RoomTable& change)>
      correct;
  RoomTexts regions = {"asia", "kr", "usw"};
  ChatHost chat = {};
};

/// Answers the realtime clients: keeps the rooms, their members, properties and events.
///
/// It knows connections by number only; how bytes travel is the host's affair. All times are milliseconds of
/// one clock that never runs backwards. Connections of the chat come here too, and are passed on.
class RoomService {
 public:
  using Send = std::function<void(int connection, const Bytes& message, Delivery delivery)>;

  RoomService(RoomServiceHost host, Send send);
  ~RoomService();

  void Receive(int connection, std::span<const std::uint8_t> message, std::int64_t now);
  /// The connection is gone; its member keeps its place for a while.
  void Lost(int connection, std::int64_t now);
  /// Lets places and rooms expire.
  void Step(std::int64_t now);
  /// The room of the battle to which the user can come back; empty when there is none.
  std::string RoomKeptFor(const std::string& user) const;
  /// Whether a guest finds the user behind this code, with which he has opened a room for friends.
  FriendsHost FindHost(const std::string& user, const std::string& code, std::int64_t now) const;
  /// To the user's devices, as far as they are connected.
  void Push(const std::string& user, const News::Pushed& message);

 private:
  struct Room;
  struct Session {
    std::string user;  // empty until it has proved who it is
    Room* room = nullptr;
    RoomSeat* member = nullptr;
    std::int64_t heardAt = 0;
    std::int64_t freeSince = 0;  // while it is in no room
    bool IsMaster() const;
  };

  bool On(Session& session, int connection, Ask::Hello& ask, std::int64_t now);
  bool On(Session& session, int connection, Ask::Ping& ask, std::int64_t now);
  bool On(Session& session, int connection, Ask::Enter& ask, std::int64_t now);
  bool On(Session& session, int connection, Ask::Leave& ask, std::int64_t now);
  bool On(Session& session, int connection, Ask::Write& ask, std::int64_t now);
  bool On(Session& session, int connection, Ask::Raise& ask, std::int64_t now);
  bool On(Session& session, int connection, Ask::GiveMaster& ask, std::int64_t now);
  bool On(Session& session, int connection, Ask::SetOpen& ask, std::int64_t now);
  bool On(Session& session, int connection, Ask::Instantiate& ask, std::int64_t now);
  bool On(Session& session, int connection, Ask::Destroy& ask, std::int64_t now);
  bool On(Session& session, int connection, Ask::Stream& ask, std::int64_t now);
  bool On(Session& session, int connection, Ask::Call& ask, std::int64_t now);

  ChatHost HostChat() const;
  template <class Kind>
  void Tell(int connection, const Kind& news, Delivery delivery = Delivery::Sure);
  template <class Kind>
  void TellAll(const Room& room, const Kind& news, const RoomSeat* except = nullptr,
               Delivery delivery = Delivery::Sure);
  std::map<std::string, std::unique_ptr<Room>, std::less<>>::iterator FindRoom(const std::string& name);
  void AgreeOnLevel(Room& room, const RoomSeat& newcomer);
  /// Null when there is no memory for it.
  Room* MakeRoom(const std::string& creator, Ask::Enter& ask, std::int64_t now);
  void GiveWay(const std::string& user, int newest, std::int64_t now);
  bool IsFreeFor(const std::string& user, const Room* room, std::int64_t now);
  static void MakeMaster(Room& room, int actor);
  void Welcome(Room& room, RoomSeat& member, bool isNew);
  void TurnAway(Room& room, RoomSeat& member, Presence presence, std::int64_t now);
  void PassMasterOn(Room& room);
  void Close(Room& room, std::int64_t now);
  /// Saves it, now or as soon as that is possible. What the accounts know stands in it then.
  void Count(RoomResult& result);
  /// Does what the room's battle needs.
  void Obey(Room& room, const BattleOrders& orders, std::int64_t now);
  void End(Room& room, const RoomSeat& teller, const RoomTable& told, std::int64_t now);
  RoomTable TakeOutForbidden(const Room& room, const RoomSeat& writer, Ask::Write& ask,
                             const RoomTable& table);
  /// Says what the first was; the others are only counted.
  void CountDropped(std::string_view what);

  RoomServiceHost m_host;
  Send m_send;
  ChatService m_chat;
  std::map<std::string, std::unique_ptr<Room>, std::less<>> m_rooms;
  std::unordered_map<int, Session> m_sessions;
  std::vector<RoomResult> m_unsaved;  // while the disk is full
  std::int64_t m_nextExpiry = 0;
  std::int64_t m_nextReport = 0;
  int m_dropped = 0;        // what made no sense or was not allowed, since the last line about it
  std::size_t m_heard = 0;  // the length of the message that is being answered
  Bytes m_out;
};

}  // namespace Viza
