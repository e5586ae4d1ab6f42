#pragma once
#include <string>

#include "engine/world.h"

namespace Viza {

/// The signed-in player's id; empty until the first sign-in.
inline PerWorld<std::string> signedInPlayFabId;

}  // namespace Viza
