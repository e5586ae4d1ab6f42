#pragma once
#include "records/player_data_records.h"

namespace Viza {

/// An imaginary player who has achieved everything that the current content allows. Only the records on which
/// goals depend are filled. No player can reach a goal that this one misses.
PlayerDataRecords Veteran();

}  // namespace Viza
