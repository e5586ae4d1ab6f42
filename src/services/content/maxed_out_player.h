#pragma once
#include "records/player_data_records.h"

namespace Viza {

/// Returns an imaginary player who reaches every goal that a player can reach. Only the records on which
/// goals depend are filled.
PlayerDataRecords MakeMaxedOutPlayer();

}  // namespace Viza
