#pragma once
#include "records/quests.h"
#include "rules/quests/quest_types.h"
#include "services/functions/refreshed_record.h"
#include "services/functions/server_functions.h"

namespace Viza {

struct PlayerGameProgress;

/// Returns the player's quests. Draws new ones first if there are no current ones.
RefreshedRecord<QuestSet> RefreshQuestsIfDue(FunctionCall& call, NewQuestFrequencyType frequency);
void SaveQuests(FunctionCall& call, NewQuestFrequencyType frequency, const QuestSet& set);

/// Renews the quests that expired before a battle began, in case the client hasn't requested new ones yet. So
/// the battle counts for the new quests.
void RefreshQuestsForBattle(FunctionCall& call, std::int64_t battleStartedAt);
/// Sends the rewards of quests that a battle has completed, but that expired before its end. They are sent by
/// mail, because the player can't claim them any more. `before` is the player's progress before the battle.
void MailExpiredQuestRewards(FunctionCall& call, const PlayerGameProgress& before,
                             std::int64_t battleStartedAt);

/// Replaces a quest with a new quest whose type isn't in the set yet. Refuses if there is no such type.
void ReplaceQuest(FunctionCall& call, NewQuestFrequencyType frequency, QuestSet& set, IQuestData& quest);

}  // namespace Viza
