#pragma once
#include "records/player_data_records.h"
#include "records/quests/quest_facts.h"
#include "services/accounts/account.h"

namespace Viza {

/// Reads the parts of the player's data by which goals are measured.
PlayerDataRecords ReadMeasuredRecords(const Account& account);

/// Returns the values by which goals are measured. Those that only the client knows are set so that they
/// never prevent a goal.
QuestFacts FactsOf(const PlayerDataRecords& player);

}  // namespace Viza
