#pragma once
#include "engine/world.h"

namespace Viza {

/// Whether the signed-in player's record has been read. The sign-in sets it, and takes it back when the
/// session ends.
inline PerWorld<bool> isPlayerDataReady = false;

}  // namespace Viza
