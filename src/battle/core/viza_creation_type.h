#pragma once
#include "engine/describe.h"

namespace Viza {

/// Why a die was created or removed. Stored as one byte in the properties of the board.
DEFINE_ENUM(VizaCreationType, Default, Merge, PlayerSummon, Summoner, Switch, Increment, Growth, Joker,
            AfterAssassin, AfterHunter, AfterGrimReaper, Matrix, Rebuild, ArchitectNoBreak, ArchitectBreak,
            IncrementDouble, AfterBlender)

}  // namespace Viza
