#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "rules/quests/quest_types.h"

namespace Viza {

struct IQuestData;
struct PlayerData_QuestLargeAdBox;
struct PlayerGameProgress;
struct QuestSet;

/// Daily and weekly quests. They are measured by a player's counters.
namespace NewQuestHelper {

/// None for no goal.
ProgressType QuestTypeToProgressType(NewQuestType type);
/// What was done since the quest was given; -1 for a quest of an unknown type.
std::int64_t GetQuestProgress(const IQuestData& quest, const PlayerGameProgress& progress);
bool IsQuestGoalSatisfied(const IQuestData& quest, const PlayerGameProgress& progress);
/// The player's best trophies decide whether the quest is open to him.
bool IsClaimable(const IQuestData& quest, const PlayerGameProgress& progress, int maxTrophy);
/// One goal is a further level: `playerLevel` is the present one.
std::string GetQuestText(const IQuestData& quest, bool isCompleted, int playerLevel);

}  // namespace NewQuestHelper

/// The quests of a day or a week. Counts are 0 while there are none.
namespace QuestSetExtension {

bool IsQuestDone(const QuestSet& set, int questId);
void CompleteQuest(QuestSet& set, int questId);
int GetQuestCount(const std::optional<QuestSet>& set);
int GetCompletableCount(const std::optional<QuestSet>& set, const PlayerGameProgress& progress,
                        int maxTrophy);
int GetDoneCount(const std::optional<QuestSet>& set);
/// Seconds until the next quests come; below 0 once they are due.
int GetLeftSecs(const std::optional<QuestSet>& set);

}  // namespace QuestSetExtension
namespace QuestDailyExtension = QuestSetExtension;
namespace QuestWeeklyExtension = QuestSetExtension;

/// The quest that counts watched advertisements.
namespace QuestLargeAdBoxExtension {

int GetLeftSecs(const PlayerData_QuestLargeAdBox& box);
std::int64_t GetQuestProgress(const PlayerData_QuestLargeAdBox& box, const PlayerGameProgress& progress);
bool IsQuestGoalSatisfied(const PlayerData_QuestLargeAdBox& box, const PlayerGameProgress& progress);
bool IsDayLimitExceeded(const PlayerData_QuestLargeAdBox& box);

}  // namespace QuestLargeAdBoxExtension
}  // namespace Viza
