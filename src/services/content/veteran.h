#pragma once
#include "records/player_data_records.h"

namespace Viza {

/// Somebody who owns and has done all that the content of now allows: a goal that he misses is one that
/// nobody reaches.
PlayerDataRecords Veteran();

}  // namespace Viza
