#pragma once
#include "records/player_records.h"

namespace Viza {

/// Returns the player's wins, defeats and streak for games of this mode. Mirror games have their own record,
/// dungeons have none, and the other modes share one.
ModeRecord RecordIn(GameMode mode, const PlayerData_Player& player);

}  // namespace Viza
