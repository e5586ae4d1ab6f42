#pragma once
#include <cstdint>
#include <string>

#include "online/rooms/room_value.h"
#include "rules/battles/room_name.h"

namespace Viza {

/// Somebody who has played in a battle.
struct RoomPlayer {
  std::string user;
  bool isActive = true;                 // at its end
  bool hasHeldUp = false;               // while he led it, he let it stand still
  bool hadTicket = false;               // for it when it began: other games may have taken it since
  std::int64_t playedMilliseconds = 0;  // since both stood in it, without his absence
};

/// How a battle has ended, as the room has seen it; for the accounts.
struct RoomResult {
  std::string room;
  RoomName game;                        // as its name tells it
  RoomPlayer winner, loser;             // partners have these parts too, and both in a draw
  bool isAdmitted = false;              // the loser says himself that he has lost
  std::int64_t milliseconds = 0;        // since the room was made
  std::int64_t battleMilliseconds = 0;  // since the battle began in it
  RoomTable values{};       // the property "result"; whoever counts it adds what only the accounts know
  std::int64_t toldAt = 0;  // Unix seconds; it may be saved much later

  /// When its players began: it counts for that day, that week and that season, however late it ends.
  std::int64_t BegunAt() const { return toldAt - milliseconds / 1'000; }
};

}  // namespace Viza
