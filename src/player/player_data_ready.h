#pragma once
#include "core/device/signed_in_player.h"
#include "engine/event.h"
#include "engine/world.h"

namespace Viza {

/// Whether the signed-in player's record has been read. The sign-in sets it, and takes it back when the
/// session ends.
inline PerWorld<bool> isPlayerDataReady = false;

/// Any part of the player's data may have changed; through PlayerData::InvokePlayerDataChanged.
inline PerWorld<Event<>> playerDataChanged;

}  // namespace Viza
