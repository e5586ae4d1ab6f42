#pragma once
#include "records/player_data_records.h"

namespace Viza {

/// Returns an imaginary player with the highest possible progress. If this player misses a goal, no player
/// can reach it. Only the records on which goals depend are filled.
PlayerDataRecords Veteran();

}  // namespace Viza
