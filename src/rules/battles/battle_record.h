#pragma once
#include <cstdint>
#include <string>

#include "online/rooms/room_value.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// One side of a battle that has ended.
struct RecordedSide {
  std::string user;
  RoomTable roomProperties;  // the properties of this side in the room
  bool isInactive = false;   // disconnected, but still a member of the room
  std::int64_t maxDPS = 0;
};

/// The facts from which a battle's result is made.
struct BattleRecord {
  GameMode mode{};
  bool isSurrender = false;
  bool isDraw = false;  // both kings fell at once; in online battles, only the server sets this
  int wave = 0, durationSeconds = 0;
  RecordedSide winner, loser;
};

/// Returns a value for the room's property "result". The client that ends a battle writes it first; the
/// server replaces it with its own.
RoomTable MakeResult(const BattleRecord& record);

}  // namespace Viza
