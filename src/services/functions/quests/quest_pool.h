#pragma once
#include <vector>

#include "rules/quests/quest_types.h"
#include "services/functions/server_functions.h"
#include "services/service_tables.h"

namespace Viza {

inline constexpr int kQuestsAtOnce = 5;

/// The next midnight, or the next one on which a Monday begins.
int NextRefresh(NewQuestFrequencyType frequency);

/// Those that the player has the trophies for, and can still reach in time.
std::vector<QuestTemplate> PoolFor(const FunctionCall& call, NewQuestFrequencyType frequency);

}  // namespace Viza
