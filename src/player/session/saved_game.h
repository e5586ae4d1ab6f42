#pragma once
#include "core/device/prefs.h"

namespace Viza {

struct PlayerData_History;

/// The running game, so that the player can return to it after a restart of the program. The room is saved
/// before the client reports that the player has entered the battle. It is cleared when the battle has ended,
/// or the player has left for good.
struct SavedGame {
  static void Write();  // saves the current room
  /// Whether the player is back in a battle that they had given up, perhaps while disconnected.
  static bool IsGivenUp();
  /// Call this for a battle that ended without the player. Lets the lobby display the outcome if its counters
  /// don't show it.
  static void TellMissedEnd(const PlayerData_History& game);

  static constexpr TextPreference Room{"CurrentRoomName"};
  static constexpr TextPreference Region{"CurrentRegion"};
  // 1 if the player closed the program during the game
  static constexpr IntPreference WasClosed{"CurrentRoomWasClosed"};
  /// The battle that the player gave up last, and when, in milliseconds of the battle's clock. The battle may
  /// have ended long ago.
  static constexpr TextPreference GivenUpRoom{"GivenUpRoomName"};
  static constexpr IntPreference GivenUpAt{"GivenUpAt"};
};

}  // namespace Viza
