#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "rules/quests/quest_types.h"

namespace Viza {

struct IQuestData;
struct PlayerData_QuestDaily;
struct PlayerData_QuestLargeAdBox;
struct PlayerData_QuestWeekly;
struct PlayerGameProgress;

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

/// The quests of a day or a week, which the server gives together. Counts are 0 while there are none.
template <class Set>
struct QuestSetExtension {
  static bool IsQuestDone(const Set& set, int questId);
  static void CompleteQuest(Set& set, int questId);
  static int GetQuestCount(const std::optional<Set>& set);
  static int GetCompletableCount(const std::optional<Set>& set, const PlayerGameProgress& progress,
                                 int maxTrophy);
  static int GetDoneCount(const std::optional<Set>& set);
  /// Seconds until the next quests come; below 0 once they are due.
  static int GetLeftSecs(const std::optional<Set>& set);
};
using QuestDailyExtension = QuestSetExtension<PlayerData_QuestDaily>;
using QuestWeeklyExtension = QuestSetExtension<PlayerData_QuestWeekly>;

/// The quest that counts watched advertisements.
namespace QuestLargeAdBoxExtension {

int GetLeftSecs(const PlayerData_QuestLargeAdBox& box);
std::int64_t GetQuestProgress(const PlayerData_QuestLargeAdBox& box, const PlayerGameProgress& progress);
bool IsQuestGoalSatisfied(const PlayerData_QuestLargeAdBox& box, const PlayerGameProgress& progress);
bool IsDayLimitExceeded(const PlayerData_QuestLargeAdBox& box);

}  // namespace QuestLargeAdBoxExtension
}  // namespace Viza
