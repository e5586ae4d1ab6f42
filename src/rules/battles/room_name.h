#pragma once
#include <string>
#include <string_view>

#include "rules/battles/battle_types.h"

namespace Viza {

struct DungeonSelection {
  std::string id;  // empty if the room isn't for a dungeon
  int level = 0;
  bool operator==(const DungeonSelection&) const = default;
};

/// The data in a room's name. For example, "kr-1.2.3-GDWFd7_3-17" is a dungeon with a friend. Parse a name
/// once and keep the result.
struct RoomName {
  std::string region, version;
  GameMode mode = GameMode::Battle;
  DungeonSelection dungeon;
  bool isWithFriend = false;
  std::string code;  // identifies the room; players type this code to join a friend's room

  /// Accepts any text. If the mode can't be read, the result is a duel.
  static RoomName Parse(std::string_view name);
  std::string ToString() const;

  /// A duel with a friend. It changes no trophies and gives no rewards.
  bool IsFriendlyDuel() const { return isWithFriend && mode == GameMode::Battle; }
  bool operator==(const RoomName&) const = default;
};

}  // namespace Viza
