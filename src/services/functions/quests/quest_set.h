#pragma once
#include "records/quests.h"
#include "rules/quests/quest_types.h"
#include "services/functions/checked.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// The player's quests, drawn anew when their time has come.
Checked<QuestSet> CheckQuests(FunctionCall& call, NewQuestFrequencyType frequency);
void KeepQuests(FunctionCall& call, NewQuestFrequencyType frequency, const QuestSet& set);

/// Puts a quest of a kind that the set doesn't have in the place of another one.
void ReplaceQuest(FunctionCall& call, NewQuestFrequencyType frequency, QuestSet& set, IQuestData& quest);

}  // namespace Viza
