#pragma once
#include "records/player_data_records.h"
#include "records/quests/quest_facts.h"
#include "services/accounts/account.h"

namespace Viza {

/// Reads the data on which the goals of quests, missions and achievements depend.
PlayerDataRecords ReadGoalRecords(const Account& account);

/// Returns the values on which the goals of quests and missions depend. Values that only the client knows are
/// set so that no goal fails because of them.
QuestFacts GetQuestFacts(const PlayerDataRecords& player);

}  // namespace Viza
