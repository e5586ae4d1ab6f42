#pragma once
#include "core/device/prefs.h"

namespace Viza {

/// The running game, for a program that starts again. Its room is written when the battle's scene loads, and
/// taken away when the player leaves it for good.
struct SavedGame {
  static constexpr TextPreference Room{"CurrentRoomName"};
  static constexpr TextPreference Region{"CurrentRegion"};
  static constexpr IntPreference GamesBefore{"CurrentRoomGamesBefore"};  // that the player had finished
};

}  // namespace Viza
