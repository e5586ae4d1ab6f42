#pragma once
#include "engine/describe.h"
#include "online/rooms/room_codec.h"

// The messages between clients and the room service.

namespace Viza {

/// The time on a room's clock when the room is created, in milliseconds. It isn't 0, because 0 means that the
/// clock isn't known yet.
inline constexpr std::int32_t kRoomClockStart = 1'000;

/// The room property that the server sets when all members have loaded the battle.
inline constexpr std::string_view kBattleStartedKey = "begun";
/// The room property with the room's name, which the server sets in friends' dungeon rooms. It can differ
/// from the name that a member has asked for.
inline constexpr std::string_view kRoomNameKey = "name";
/// The room property with the name of the master's scene, which the other members load too.
inline constexpr std::string_view kMasterSceneKey = "masterScene";
/// The member property that is 1 once the member has loaded the battle.
inline constexpr std::string_view kBattleLoadedKey = "ready";

/// Why a room could not be entered. The numbers are part of the protocol.
enum class RoomFailure : std::int16_t {
  NameTaken = 32766,
  Full = 32765,
  Closed = 32764,
  Missing = 32758,
  UnknownRejoiner = 32748,
  Excluded = 32747,
  StillActive = 32746,     // the same user is still active, in this room or another one
  InactiveMember = 32749,  // an inactive member must rejoin instead of joining
};
DESCRIBE_ENUM(RoomFailure, NameTaken, Full, Closed, Missing, UnknownRejoiner, Excluded, StillActive,
              InactiveMember)

enum class EnterMode : std::uint8_t { Create, Join, JoinOrCreate, Rejoin };
DESCRIBE_ENUM(EnterMode, Create, Join, JoinOrCreate, Rejoin)

enum class Presence : std::uint8_t { Active, Inactive, Gone };
DESCRIBE_ENUM(Presence, Active, Inactive, Gone)

/// What the server does with an event. SendOnly: sends it to all members. SendAndStore: also stores it for
/// members who enter later. RemoveStored: doesn't send it, but removes the stored events that have the same
/// code and contain all of its values.
enum class EventCaching : std::uint8_t { SendOnly, SendAndStore, RemoveStored };
DESCRIBE_ENUM(EventCaching, SendOnly, SendAndStore, RemoveStored)

/// The options for creating a room. Room properties and stored events remain after the member who wrote them
/// has left.
struct RoomOptions {
  std::uint8_t maxPlayers = 2;
  bool isOpen = true;  // ignored by the server
  // In milliseconds: how long a disconnected member normally keeps its place, and how long an empty room
  // remains
  std::int32_t playerTtl = 3'600'000;
  std::int32_t emptyRoomTtl = 300'000;
  RoomTable properties;
};
BOOST_DESCRIBE_STRUCT(RoomOptions, (), (maxPlayers, isOpen, playerTtl, emptyRoomTtl, properties))

namespace ToServer {
struct Hello {
  std::string user, token;
};
BOOST_DESCRIBE_STRUCT(Hello, (), (user, token))
struct Ping {
  std::int64_t sentAt;
};
BOOST_DESCRIBE_STRUCT(Ping, (), (sentAt))
struct EnterRoom {
  EnterMode how;
  std::string name;
  RoomOptions options;
};
BOOST_DESCRIBE_STRUCT(EnterRoom, (), (how, name, options))
struct LeaveRoom {};
BOOST_DESCRIBE_STRUCT(LeaveRoom, (), ())
struct WriteProperties {
  std::int32_t target;  // a member's actor number; 0 is the room
  bool forward;         // ignored by the server
  RoomTable change;
};
BOOST_DESCRIBE_STRUCT(WriteProperties, (), (target, forward, change))
struct RaiseEvent {
  std::uint8_t code;
  EventCaching caching;
  RoomTable content;
};
BOOST_DESCRIBE_STRUCT(RaiseEvent, (), (code, caching, content))
struct GiveMaster {
  std::int32_t actor;
};
BOOST_DESCRIBE_STRUCT(GiveMaster, (), (actor))
struct SetOpen {
  bool isOpen;
};
BOOST_DESCRIBE_STRUCT(SetOpen, (), (isOpen))
struct Instantiate {
  std::uint32_t number;
  std::int32_t sentAt;  // time on the room's clock
  std::string path;
  RoomValues values;
};
BOOST_DESCRIBE_STRUCT(Instantiate, (), (number, sentAt, path, values))
struct Destroy {
  std::uint32_t number;
};
BOOST_DESCRIBE_STRUCT(Destroy, (), (number))
struct ObjectStates {
  std::int32_t sentAt;  // time on the room's clock
  Bytes states;         // the number and the state of each sent object
};
BOOST_DESCRIBE_STRUCT(ObjectStates, (), (sentAt, states))
struct Call {
  std::int32_t target;
  std::string name;
  RoomValues values;
};
BOOST_DESCRIBE_STRUCT(Call, (), (target, name, values))
using Any = std::variant<Hello, Ping, EnterRoom, LeaveRoom, WriteProperties, RaiseEvent, GiveMaster, SetOpen,
                         Instantiate, Destroy, ObjectStates, Call>;
}  // namespace ToServer

namespace ToClient {
struct SignedIn {
  RoomTexts regions;
};
BOOST_DESCRIBE_STRUCT(SignedIn, (), (regions))
// Wrong user id or token; the client also creates this message if the server has another protocol version
struct Refused {};
BOOST_DESCRIBE_STRUCT(Refused, (), ())
struct Replaced {};  // the same user has opened another connection
BOOST_DESCRIBE_STRUCT(Replaced, (), ())
struct Pong {
  std::int64_t sentAt;
  std::int64_t serviceTime;
};
BOOST_DESCRIBE_STRUCT(Pong, (), (sentAt, serviceTime))
struct Member {
  std::int32_t actor;
  Presence presence;
  std::string user;
  RoomTable properties;
};
BOOST_DESCRIBE_STRUCT(Member, (), (actor, presence, user, properties))
struct Entered {
  bool isNew;
  std::uint32_t firstNumber;  // the lowest number that this client may give to the objects it creates
  std::int32_t actor, master;
  std::int64_t startedAt;  // the server's time when the room was created, in milliseconds
  std::uint8_t maxPlayers;
  bool isOpen;
  std::vector<Member> members;
  RoomTable properties;
};
BOOST_DESCRIBE_STRUCT(Entered, (),
                      (isNew, firstNumber, actor, master, startedAt, maxPlayers, isOpen, members, properties))
struct NotEntered {
  bool wasCreating;
  RoomFailure failure;
};
BOOST_DESCRIBE_STRUCT(NotEntered, (), (wasCreating, failure))
struct Left {};
BOOST_DESCRIBE_STRUCT(Left, (), ())
struct PresenceChanged {
  std::int32_t actor;
  Presence presence;
  std::string user;
};
BOOST_DESCRIBE_STRUCT(PresenceChanged, (), (actor, presence, user))
struct MasterChanged {
  std::int32_t actor;
};
BOOST_DESCRIBE_STRUCT(MasterChanged, (), (actor))
struct OpenChanged {
  bool isOpen;
};
BOOST_DESCRIBE_STRUCT(OpenChanged, (), (isOpen))
struct PropertiesChanged {
  std::int32_t writer, target;
  RoomTable change;
};
BOOST_DESCRIBE_STRUCT(PropertiesChanged, (), (writer, target, change))
struct EventRaised {
  std::int32_t sender;
  std::uint8_t code;
  RoomTable content;
};
BOOST_DESCRIBE_STRUCT(EventRaised, (), (sender, code, content))
struct Instantiated {
  std::int32_t sender;
  ToServer::Instantiate object;
  std::int32_t stateAt;  // time on the room's clock
  Bytes state;           // the last state that the master has sent; empty for a new object
};
BOOST_DESCRIBE_STRUCT(Instantiated, (), (sender, object, stateAt, state))
struct Destroyed {
  std::uint32_t number;
};
BOOST_DESCRIBE_STRUCT(Destroyed, (), (number))
using ToServer::ObjectStates;
struct Called {
  std::int32_t sender;
  std::string name;
  RoomValues values;
};
BOOST_DESCRIBE_STRUCT(Called, (), (sender, name, values))
/// A push message for the user's device. The user doesn't have to be in a room.
struct PushMessage {
  std::string action, value;
};
BOOST_DESCRIBE_STRUCT(PushMessage, (), (action, value))
using Any = std::variant<SignedIn, Refused, Pong, Entered, NotEntered, Left, PresenceChanged, MasterChanged,
                         OpenChanged, PropertiesChanged, EventRaised, Instantiated, Destroyed, ObjectStates,
                         Called, PushMessage, Replaced>;
}  // namespace ToClient

}  // namespace Viza
