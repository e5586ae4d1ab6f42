#pragma once
#include <string>
#include <string_view>

#include "rules/battles/battle_types.h"

namespace Viza {

struct DungeonOfRoom {
  std::string id;  // empty when the room is no dungeon's
  int level = 0;
  bool operator==(const DungeonOfRoom&) const = default;
};

/// What the name of a room tells of the game in it: "kr-1.2.3-GDWFd7_3-17" is a dungeon with a friend.
///
/// Whoever holds a room reads its name once, and keeps this.
struct RoomName {
  std::string region, version;
  GameMode mode = GameMode::Battle;
  DungeonOfRoom dungeon;  // counts in a dungeon only
  bool isWithFriend = false;
  std::string code;  // the room's own; a friend's room is entered by it

  /// Any text is a name. One that tells nothing is that of a duel, from nowhere.
  static RoomName Read(std::string_view name);
  std::string Write() const;

  /// A duel with a friend: it counts for neither.
  bool IsFriendlyDuel() const { return isWithFriend && mode == GameMode::Battle; }
  bool operator==(const RoomName&) const = default;
};

}  // namespace Viza
