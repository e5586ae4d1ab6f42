#pragma once
#include <algorithm>

#include "rules/battles/game_mode_helper.h"
#include "services/rooms/battle_watch.h"
#include "services/rooms/room_service.h"

// For the files of the service alone.

namespace Viza {

/// A player's place in a room, also while the connection is lost.
struct RoomService::Member {
  int actor;
  std::string user;
  int connection;
  std::int64_t cameAt;
  Presence presence = Presence::Active;
  bool hasLeft = false;  // for good: he is kept for his partner, who plays on
  std::int64_t lostAt = 0, playsSince = 0;
  RoomTable properties{};
  std::size_t size = 0;  // of the properties, at most
};

inline constexpr std::size_t kFewestPlayers = 2;  // nobody begins a battle alone

/// What has been told of a battle's end. It outlives its room until it is saved.
struct RoomService::BattleEnd {
  bool isCounted = false;             // one of the results stands
  std::vector<RoomResult> unsaved{};  // in the order in which they came
};

/// A room as the service keeps it.
struct RoomService::Room {
  struct Event {
    int sender;
    std::uint8_t code;
    RoomTable content;
    std::size_t size;
  };

  std::string name, creator;
  Stock::Share memory;  // for all that follows
  RoomOptions options;
  std::int64_t startedAt = 0, emptySince = 0;
  int nextActor = 1, master = 0;
  std::vector<std::unique_ptr<Member>> members;  // by actor number
  std::vector<RoomPlayer> players;               // of the battle, once it has begun
  std::vector<Event> kept;
  std::int64_t leadsAwayAt = 0;  // when the master went ahead into the battle
  std::int64_t begunAt = 0;      // when both stood in it
  BattleWatch watch;             // from then on
  bool mayPause = false;         // the master has changed since the last pause
  std::size_t keptBytes = 0;
  RoomTable begunWith;   // its properties when it was made
  std::size_t size = 0;  // of its properties now, at most
  std::shared_ptr<BattleEnd> end = std::make_shared<BattleEnd>();
  std::uint32_t entries = 0;                // how often somebody has come in
  std::vector<News::Instantiated> objects;  // in the order of making

  template <class T>
  Member* Find(T Member::*field, const T& wanted) const {
    for (const auto& member : members)
      if ((*member).*field == wanted) return member.get();
    return nullptr;
  }
  News::Instantiated* FindObject(std::uint32_t number) {
    const auto found =
        std::ranges::find(objects, number, [](const News::Instantiated& news) { return news.object.number; });
    return found == objects.end() ? nullptr : &*found;
  }
  Member* FindActor(int actor) const { return Find(&Member::actor, actor); }
  Member* FindUser(const std::string& user) const { return Find(&Member::user, user); }
  /// Until a battle is near, nobody's place is kept against who comes, but a friend's in the room that he has
  /// opened.
  Member* FindReplaceable() const {
    const bool isHosted = GameModeHelper::IsWithFriend(name);
    for (const auto& member : members)
      if (member->presence == Presence::Inactive && !(isHosted && member->user == creator))
        return member.get();
    return nullptr;
  }
  bool IsActive(int actor) const {
    const Member* member = FindActor(actor);
    return member && member->presence == Presence::Active;
  }
  bool HasBegun() const { return begunAt != 0; }
  void CheckPause(RoomTable& change, std::int64_t now);
  /// What its members' clocks show.
  int ClockAt(std::int64_t now) const { return static_cast<int>(now - startedAt + kRoomClockStart); }
  /// Nobody is here, and nobody wants to come back.
  bool IsFree() const {
    return HasBegun() ? std::ranges::all_of(members, [](auto& member) { return member->hasLeft; })
                      : IsEmpty();
  }
  /// On the way into a battle, and in it, nobody new comes.
  bool TakesNewcomers() const { return options.isOpen && leadsAwayAt == 0 && !HasBegun(); }
  bool IsEmpty() const {
    return std::ranges::none_of(members, [](auto& member) { return member->presence == Presence::Active; });
  }
};

/// Readers differ in which of two values of one name they take.
bool HasNameTwice(const RoomTable& table);

inline bool RoomService::Session::IsMaster() const { return room && room->master == member->actor; }

template <class Kind>
void RoomService::Tell(int connection, const Kind& news, Delivery delivery) {
  WriteRoomMessage<News::Any>(news, m_out);
  m_send(connection, m_out, delivery);
}

template <class Kind>
void RoomService::TellAll(const Room& room, const Kind& news, const Member* except, Delivery delivery) {
  WriteRoomMessage<News::Any>(news, m_out);
  for (const auto& member : room.members)
    if (member->presence == Presence::Active && member.get() != except)
      m_send(member->connection, m_out, delivery);
}

}  // namespace Viza
