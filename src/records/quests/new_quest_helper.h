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

/// Daily and weekly quests. Their progress is measured by the player's counters.
namespace NewQuestHelper {

/// The counter that measures the quest's progress.
ProgressType QuestTypeToProgressType(NewQuestType type);
/// The progress since the quest was assigned; -1 for a quest of an unknown type.
std::int64_t GetQuestProgress(const IQuestData& quest, const PlayerGameProgress& progress);
bool IsQuestGoalSatisfied(const IQuestData& quest, const PlayerGameProgress& progress);
/// Whether the quest's reward can be claimed. This also requires that `maxTrophy` is high enough for the
/// quest.
bool IsClaimable(const IQuestData& quest, const PlayerGameProgress& progress, int maxTrophy);
/// Returns the quest's description. If the goal is to reach the next level, the text contains that level,
/// which is calculated from `playerLevel`.
std::string GetQuestText(const IQuestData& quest, bool isCompleted, int playerLevel);

}  // namespace NewQuestHelper

/// The daily or weekly quests. Counts are 0 if there are none.
namespace QuestSetExtension {

bool IsQuestDone(const QuestSet& set, int questId);
void CompleteQuest(QuestSet& set, int questId);
int GetQuestCount(const std::optional<QuestSet>& set);
/// The number of quests whose reward can be claimed now.
int GetCompletableCount(const std::optional<QuestSet>& set, const PlayerGameProgress& progress,
                        int maxTrophy);
int GetDoneCount(const std::optional<QuestSet>& set);
/// Seconds until the next quests are available; negative if they already are.
int GetLeftSecs(const std::optional<QuestSet>& set);

}  // namespace QuestSetExtension
namespace QuestDailyExtension = QuestSetExtension;
namespace QuestWeeklyExtension = QuestSetExtension;

/// Functions for `PlayerData_QuestLargeAdBox`, a quest that counts watched advertisements.
namespace QuestLargeAdBoxExtension {

int GetLeftSecs(const PlayerData_QuestLargeAdBox& box);
std::int64_t GetQuestProgress(const PlayerData_QuestLargeAdBox& box, const PlayerGameProgress& progress);
bool IsQuestGoalSatisfied(const PlayerData_QuestLargeAdBox& box, const PlayerGameProgress& progress);
bool IsDayLimitExceeded(const PlayerData_QuestLargeAdBox& box);

}  // namespace QuestLargeAdBoxExtension
}  // namespace Viza
