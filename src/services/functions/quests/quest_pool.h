#pragma once
#include <vector>

#include "rules/quests/quest_types.h"
#include "services/functions/server_functions.h"
#include "services/service_tables.h"

namespace Viza {

inline constexpr int kQuestsAtOnce = 5;

/// The next midnight, or for weekly quests the next one at which a Monday begins.
int NextRefresh(NewQuestFrequencyType frequency);

/// The quests for which the player has enough trophies, and which they can still complete in time.
std::vector<QuestTemplate> PoolFor(const FunctionCall& call, NewQuestFrequencyType frequency);

}  // namespace Viza
