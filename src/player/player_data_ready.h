#pragma once
#include "core/device/signed_in_player.h"
#include "engine/event.h"
#include "engine/world.h"

namespace Viza {

/// Whether the signed-in player's records have been loaded. Set by the sign-in, and reset when the session
/// ends.
inline PerWorld<bool> isPlayerDataReady = false;

/// Raised by PlayerData::InvokePlayerDataChanged when any part of the player's data may have changed.
inline PerWorld<Event<>> playerDataChanged;

}  // namespace Viza
