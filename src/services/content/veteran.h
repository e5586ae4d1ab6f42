#pragma once
#include "records/player_data_records.h"

namespace Viza {

/// An imaginary player who owns and has done everything that the current content allows. No player can reach
/// a goal that this one misses.
PlayerDataRecords Veteran();

}  // namespace Viza
