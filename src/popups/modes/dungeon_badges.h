#pragma once
#include "popups/modes/dungeon_entries.h"
#include "widgets/badges/red_badge.h"

namespace Viza {

/// Tells all badges whether the entry's reward waits.
void PublishReward(const DungeonEntry& entry);
/// Lets the badge show whether the entry's reward waits.
void FollowReward(RedBadge& badge, const DungeonEntry& entry);

}  // namespace Viza
