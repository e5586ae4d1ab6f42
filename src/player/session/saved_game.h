#pragma once
#include "core/device/prefs.h"

namespace Viza {

struct PlayerData_History;

/// The running game, for a program that starts again. Its room is written before the player says that he
/// stands in the battle, and taken away when he has seen its result or leaves it for good.
struct SavedGame {
  static void Write();  // the current room
  /// The player has come back to a battle that he had given up, perhaps while his line was dead.
  static bool IsGivenUp();
  /// This battle ended without the player: the lobby says what the counters don't show him.
  static void TellMissedEnd(const PlayerData_History& game);

  static constexpr TextPreference Room{"CurrentRoomName"};
  static constexpr TextPreference Region{"CurrentRegion"};
  static constexpr IntPreference WasClosed{"CurrentRoomWasClosed"};  // 1 when he closed the program in it
  /// The battle that he has given up last, and when, by its own clock. It may be over for long.
  static constexpr TextPreference GivenUpRoom{"GivenUpRoomName"};
  static constexpr IntPreference GivenUpAt{"GivenUpAt"};
};

}  // namespace Viza
