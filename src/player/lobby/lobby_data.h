#pragma once
#include "engine/routine.h"

namespace Viza {

/// Reads the title data and the account, unless `dontLoadTitleData` is set. Then reads the mail, renews the
/// tickets if they are due, and reads the counters of the gacha.
Routine RefreshLobbyData(bool dontLoadTitleData);
/// Like RefreshLobbyData, but then continues until the routine is stopped: removes expired mail, renews the
/// tickets when they are due, and reads the account again if the player's last game is still missing there.
Routine PollLobbyData(bool dontLoadTitleData);

}  // namespace Viza
