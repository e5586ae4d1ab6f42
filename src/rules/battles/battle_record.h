#pragma once
#include <cstdint>
#include <string>

#include "online/rooms/room_value.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// One side of a battle that is over.
struct RecordedSide {
  std::string user;
  RoomTable told;           // all that stands in the properties of its member
  bool isInactive = false;  // away, but still a member
  std::int64_t maxDPS = 0;
};

/// What is recorded of a battle's end.
struct BattleRecord {
  GameMode mode{};
  bool isSurrender = false;
  bool isDraw = false;  // both kings fell at once, which only the services know
  int wave = 0, seconds = 0;
  RecordedSide winner, loser;
};

/// The room's property "result": the client that ends a battle writes it, and the services write their own in
/// its place.
RoomTable MakeResult(const BattleRecord& record);

}  // namespace Viza
