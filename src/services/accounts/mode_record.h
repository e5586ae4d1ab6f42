#pragma once
#include "records/player_records.h"

namespace Viza {

/// The player's wins, defeats and streak as shown in games of this mode. Mirror games have their own record,
/// dungeons have none, and the other modes share one.
ModeRecord RecordIn(GameMode mode, const PlayerData_Player& player);

}  // namespace Viza
