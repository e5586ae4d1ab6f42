#pragma once
#include "records/player_data_records.h"
#include "records/quests/quest_facts.h"
#include "services/accounts/account.h"

namespace Viza {

/// The part of the player's record that goals are measured by.
PlayerDataRecords ReadMeasuredRecords(const Account& account);

/// What only the player's device counts is taken at its word.
QuestFacts FactsOf(const PlayerDataRecords& player);

}  // namespace Viza
