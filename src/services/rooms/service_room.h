#pragma once
#include "services/rooms/room_battle.h"
#include "services/rooms/room_service.h"

// For the files of the service alone.

namespace Viza {

/// A room as the service keeps it.
struct RoomService::Room : RoomState {
  struct Event {
    int sender;
    std::uint8_t code;
    RoomTable content;
    std::size_t size;  // in memory
  };

  std::string creator;
  Stock::Share memory;  // for all that follows
  RoomOptions options;  // without properties
  RoomTable begunWith;  // its properties when it was made
  std::int64_t emptySince = 0;
  int nextActor = 1;
  std::vector<Event> kept;
  std::size_t keptBytes = 0;
  std::uint32_t entries = 0;                // how often somebody has come in
  std::vector<News::Instantiated> objects;  // in the order of making
  RoomBattle battle{*this};

  News::Instantiated* FindObject(std::uint32_t number) {
    const auto found =
        std::ranges::find(objects, number, [](const News::Instantiated& news) { return news.object.number; });
    return found == objects.end() ? nullptr : &*found;
  }
  /// Until a battle is near, nobody's place is kept against who comes, but a friend's in the room that he has
  /// opened.
  RoomSeat* FindReplaceable() const {
    const bool isHosted = game.isWithFriend;
    for (const auto& member : members)
      if (member->presence == Presence::Inactive && !(isHosted && member->user == creator))
        return member.get();
    return nullptr;
  }
  /// Nobody is here, and nobody wants to come back.
  bool IsFree() const { return battle.HasBegun() ? battle.IsLeft() : IsEmpty(); }
  bool TakesNewcomers() const { return options.isOpen && battle.TakesNewcomers(); }
};

/// Each gets so many numbers for his objects when he comes in. None is given twice.
inline constexpr std::uint32_t kObjectsOfOneEntry = 1 << 17;

/// Readers differ in which of two values of one name they take.
bool HasNameTwice(const RoomTable& table);

inline bool RoomService::Session::IsMaster() const { return room && room->master == member->actor; }

template <class Kind>
void RoomService::Tell(int connection, const Kind& news, Delivery delivery) {
  WriteRoomMessage<News::Any>(news, m_out);
  m_send(connection, m_out, delivery);
}

template <class Kind>
void RoomService::TellAll(const Room& room, const Kind& news, const RoomSeat* except, Delivery delivery) {
  WriteRoomMessage<News::Any>(news, m_out);
  for (const auto& member : room.members)
    if (member->IsHere() && member.get() != except) m_send(member->connection, m_out, delivery);
}

}  // namespace Viza
