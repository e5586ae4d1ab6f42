#pragma once
#include <cstdint>
#include <string>

#include "online/rooms/room_value.h"
#include "rules/battles/room_name.h"

namespace Viza {

/// A player in a finished battle.
struct RoomPlayer {
  std::string user;
  bool isActive = true;                 // was connected when the battle ended
  bool hasStalledBattle = false;        // as the master, failed to keep the battle going
  bool hadTicket = false;               // had a ticket, pass or heart when the co-op game or dungeon began
  std::int64_t playedMilliseconds = 0;  // the player's time in the battle, without their absences
};

/// The result of a battle as the room has seen it, for saving in the accounts.
struct RoomResult {
  std::string room;
  RoomName game;                        // read from the room's name
  RoomPlayer winner, loser;             // in co-op games, dungeons and draws, in any order
  bool isAdmittedByLoser = false;       // the loser has given up, or has reported the fall of their own king
  std::int64_t roomMilliseconds = 0;    // since the room was created
  std::int64_t battleMilliseconds = 0;  // since the battle began, without the time when no player was there
  RoomTable values{};                   // the room's property "result"; values from the accounts are added
  std::int64_t reportedAt = 0;          // when the room reported the result, in Unix seconds

  /// When the room was created, in Unix seconds. The daily league counts a win for this day, even if the
  /// battle ends on the next one.
  std::int64_t RoomCreatedAt() const { return reportedAt - roomMilliseconds / 1'000; }
};

}  // namespace Viza
