#pragma once
#include "records/player_records.h"

namespace Viza {

/// The games that a player has won and lost as far as they count in a mode: mirror games have a record of
/// their own, and dungeons none.
ModeRecord RecordIn(GameMode mode, const PlayerData_Player& player);

}  // namespace Viza
