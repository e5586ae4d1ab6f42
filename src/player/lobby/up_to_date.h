#pragma once
#include "engine/routine.h"

namespace Viza {

/// Reads all data that may have changed without the player's involvement, one call after the other.
Routine BringUpToDate(bool dontLoadTitleData);
/// Like BringUpToDate, but then continues until the routine is stopped: removes expired mail, renews the
/// tickets every few hours, and reads the account until it contains the last game.
Routine KeepUpToDate(bool dontLoadTitleData);

}  // namespace Viza
