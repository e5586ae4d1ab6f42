#pragma once
#include "core/device/prefs.h"

namespace Viza {

/// The running game, for a program that starts again. Its room is written before the player says that he
/// stands in the battle, and taken away when he leaves it for good.
struct SavedGame {
  static void Write();  // the current room

  static constexpr TextPreference Room{"CurrentRoomName"};
  static constexpr TextPreference Region{"CurrentRegion"};
  static constexpr IntPreference GamesBefore{"CurrentRoomGamesBefore"};  // that the player had finished
};

}  // namespace Viza
