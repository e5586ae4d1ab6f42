#pragma once
#include <string>

#include "engine/world.h"

namespace Viza {

/// The sign-in to the player's account.
struct PlayFabAuthService {
  /// The signed-in player's id; empty until the first sign-in.
  static inline PerWorld<std::string> PlayFabId;
};

}  // namespace Viza
