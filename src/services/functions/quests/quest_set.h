#pragma once
#include "records/quests.h"
#include "rules/quests/quest_types.h"
#include "services/functions/checked.h"
#include "services/functions/server_functions.h"

namespace Viza {

struct PlayerGameProgress;

/// The player's quests, drawn anew when their time has come.
Checked<QuestSet> CheckQuests(FunctionCall& call, NewQuestFrequencyType frequency);
void KeepQuests(FunctionCall& call, NewQuestFrequencyType frequency, const QuestSet& set);

/// Draws new quests in place of those that had ended before a battle began: it counts for them, though the
/// game has yet to ask for them.
void RenewForBattle(FunctionCall& call, std::int64_t begunAt);
/// Pays by letter the quests that a battle has finished after their end, when it was begun before: nobody can
/// claim them any more. `before` is what the player had done until then.
void PayLateQuests(FunctionCall& call, const PlayerGameProgress& before, std::int64_t begunAt);

/// Puts a quest of a kind that the set doesn't have in the place of another one.
void ReplaceQuest(FunctionCall& call, NewQuestFrequencyType frequency, QuestSet& set, IQuestData& quest);

}  // namespace Viza
