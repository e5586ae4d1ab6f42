#pragma once
#include "popups/modes/dungeon_entries.h"
#include "widgets/badges/red_badge.h"

namespace Viza {

/// Updates the badges that show whether the entry's reward can be claimed.
void UpdateRewardBadges(const DungeonEntry& entry);
/// Makes the badge show whether the entry's reward can be claimed.
void InitRewardBadge(RedBadge& badge, const DungeonEntry& entry);

}  // namespace Viza
