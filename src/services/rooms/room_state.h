#pragma once
#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "online/rooms/room_messages.h"
#include "rules/battles/room_name.h"

namespace Viza {

/// A member of a room. Kept for some time after the connection is lost.
struct RoomSeat {
  int actor;
  std::string user;
  int connection;
  Presence presence = Presence::Active;
  std::int64_t inactiveSince = 0;       // in milliseconds
  std::uint32_t firstObjectNumber = 0;  // the lowest number allowed for the member's new objects
  RoomTable properties{};
  int requestedLevel = 0;  // the dungeon level that the player requested
  bool IsActive() const { return presence == Presence::Active; }
};

/// The part of a room's state that its battle uses.
struct RoomState {
  std::string name;
  RoomName game;  // the parts of `name`
  std::int64_t createdAtMilliseconds = 0;
  int master = 0;
  std::vector<std::unique_ptr<RoomSeat>> members;  // in the order of actor numbers
  RoomTable properties;

  template <class T>
  RoomSeat* Find(T RoomSeat::* field, const T& wanted) const {
    for (const auto& member : members)
      if ((*member).*field == wanted) return member.get();
    return nullptr;
  }
  RoomSeat* FindActor(int actor) const { return Find(&RoomSeat::actor, actor); }
  RoomSeat* FindUser(const std::string& user) const { return Find(&RoomSeat::user, user); }
  bool IsActive(int actor) const {
    const RoomSeat* member = FindActor(actor);
    return member && member->IsActive();
  }
  bool AreBothActive() const {
    return members.size() == 2 &&
           std::ranges::all_of(members, [](auto& member) { return member->IsActive(); });
  }
  bool HasNoActiveMembers() const {
    return std::ranges::none_of(members, [](auto& member) { return member->IsActive(); });
  }
  /// The time that the members' clocks show, in milliseconds.
  int ClockAt(std::int64_t nowMilliseconds) const {
    return static_cast<int>(nowMilliseconds - createdAtMilliseconds + kRoomClockStart);
  }
};

}  // namespace Viza
