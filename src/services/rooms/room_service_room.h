#pragma once
#include "services/rooms/battle_preparation.h"
#include "services/rooms/room_battle.h"
#include "services/rooms/room_service.h"

// Include this only in the files of the room service.

namespace Viza {

struct RoomService::Room : RoomState {
  struct Event {
    int sender;
    std::uint8_t code;
    RoomTable content;
    std::size_t size;  // bytes in memory
  };

  std::string creator;
  Quota::Reservation memoryReservation;  // counts the memory that the room uses
  RoomOptions options;                   // without the properties, which are in `RoomState::properties`
  RoomTable initialProperties;           // the properties with which the room was created
  std::int64_t emptySince = 0;
  int nextActor = 1;
  std::vector<Event> storedEvents;
  std::size_t storedEventBytes = 0;
  std::uint32_t entryCount = 0;                 // how many times players have entered the room
  std::vector<ToClient::Instantiated> objects;  // in the order of creation
  BattlePreparation preparation{*this};
  RoomBattle battle{*this};

  ToClient::Instantiated* FindObject(std::uint32_t number) {
    const auto found = std::ranges::find(objects, number, [](const ToClient::Instantiated& instantiated) {
      return instantiated.object.number;
    });
    return found == objects.end() ? nullptr : &*found;
  }
  /// Returns a member who is away and whose place a newcomer may take before the battle begins, or null. The
  /// creator of a room for friends keeps their place.
  RoomSeat* FindReplaceableMember() const {
    const bool isFriendsRoom = game.isWithFriend;
    for (const auto& member : members)
      if (member->presence == Presence::Inactive && !(isFriendsRoom && member->user == creator))
        return member.get();
    return nullptr;
  }
  /// Whether a new room may replace this one. Before the battle, all members must be away; later, all players
  /// must have left the battle for good.
  bool CanBeReplaced() const { return battle.HasBegun() ? battle.IsAbandoned() : HasNoActiveMembers(); }
};

/// Each time a member enters the room, they get this many numbers for their objects. So two members don't use
/// the same number.
inline constexpr std::uint32_t kObjectNumbersPerEntry = 1 << 17;

/// Whether the table contains a duplicate name. Such a table is ambiguous, because it depends on the reader
/// which of the two values is used.
bool HasDuplicateName(const RoomTable& table);

inline bool RoomService::Session::IsMaster() const { return room && room->master == member->actor; }

template <class Kind>
void RoomService::SendTo(int connection, const Kind& message, Delivery delivery) {
  WriteRoomMessage<ToClient::Any>(message, m_sendBuffer);
  m_send(connection, m_sendBuffer, delivery);
}

template <class Kind>
void RoomService::Broadcast(const Room& room, const Kind& message, const RoomSeat* except,
                            Delivery delivery) {
  WriteRoomMessage<ToClient::Any>(message, m_sendBuffer);
  for (const auto& member : room.members)
    if (member->IsActive() && member.get() != except) m_send(member->connection, m_sendBuffer, delivery);
}

}  // namespace Viza
