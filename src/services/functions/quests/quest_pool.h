#pragma once
#include <vector>

#include "rules/quests/quest_types.h"
#include "services/functions/server_functions.h"
#include "services/service_tables.h"

namespace Viza {

inline constexpr int kQuestsPerSet = 5;

/// Returns the next midnight in UTC, as a Unix timestamp. For weekly quests, returns the midnight at which
/// the next Monday begins.
int GetNextQuestRefresh(NewQuestFrequencyType frequency);

/// The quests whose `reqTrophy` the player has reached, and which they can still complete in time.
std::vector<QuestTemplate> GetQuestPool(const FunctionCall& call, NewQuestFrequencyType frequency);

}  // namespace Viza
