#pragma once
#include "records/player_records.h"

namespace Viza {

/// The player's wins and defeats that count in a mode. Mirror games have their own record, and dungeons have
/// none.
ModeRecord RecordIn(GameMode mode, const PlayerData_Player& player);

}  // namespace Viza
