#pragma once
#include "core/device/prefs.h"

namespace Viza {

struct PlayerData_History;

/// Stores the name of the current battle's room on the device. With it, the player can return to the battle
/// after a restart of the program.
struct RejoinInfo {
  static void Write();  // saves the current room and its region
  /// Whether the player has given up the battle in the current room.
  static bool HasGivenUpCurrentBattle();
  /// Call this for a battle that ended without the player. Makes the lobby show a message if the battle was
  /// void, a draw or a lost duel.
  static void AnnounceMissedResult(const PlayerData_History& game);

  static constexpr TextPreference Room{"CurrentRoomName"};
  static constexpr TextPreference Region{"CurrentRegion"};
  /// The battle that the player gave up last, and when, in milliseconds of the battle's clock. The battle may
  /// have ended long ago.
  static constexpr TextPreference GivenUpRoom{"GivenUpRoomName"};
  static constexpr IntPreference GivenUpAt{"GivenUpAt"};
};

}  // namespace Viza
