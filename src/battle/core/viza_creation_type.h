#pragma once
#include "engine/describe.h"

namespace Viza {

/// Why a die was created or removed. Sent to the other client as one byte. If the slot is left empty,
/// `Default` is sent instead of the reason.
DEFINE_ENUM(VizaCreationType, Default, Merge, PlayerSummon, Summoner, Switch, Increment, Growth, Joker,
            AfterAssassin, AfterHunter, AfterGrimReaper, Matrix, Rebuild, ArchitectNoBreak, ArchitectBreak,
            IncrementDouble, AfterBlender)

}  // namespace Viza
