#pragma once
#include "records/player_data_records.h"

namespace Viza {

/// Returns an imaginary player for checking goals: no player can reach a goal that this one misses. Only the
/// records on which goals depend are filled.
PlayerDataRecords Veteran();

}  // namespace Viza
