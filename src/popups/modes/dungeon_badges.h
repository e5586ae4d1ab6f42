#pragma once
#include "popups/modes/dungeon_entries.h"
#include "widgets/badges/red_badge.h"

namespace Viza {

/// Tells all badges whether the entry's reward waits.
void PublishReward(const DungeonEntry& entry);
/// The badge shows whether it does.
void FollowReward(RedBadge& badge, const DungeonEntry& entry);

}  // namespace Viza
