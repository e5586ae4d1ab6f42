#pragma once
#include "engine/routine.h"

namespace Viza {

/// Reads all that may have changed without the player, one call after the other.
Routine BringUpToDate(bool dontLoadTitleData);
/// The same, and then what changes between two midnights, for as long as it runs: letters end, and there are
/// new tickets every few hours.
Routine KeepUpToDate(bool dontLoadTitleData);

}  // namespace Viza
