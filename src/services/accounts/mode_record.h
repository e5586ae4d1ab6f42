#pragma once
#include "records/player_records.h"

namespace Viza {

/// Returns the player's wins, defeats and streak for games of this mode. Mirror games have their own record,
/// and dungeons have none. For other modes, returns the account's total record.
ModeRecord GetModeRecord(GameMode mode, const PlayerData_Player& player);

}  // namespace Viza
