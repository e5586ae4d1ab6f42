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

/// Daily and weekly quests. They are measured by the current player's counters, or by those given.
namespace NewQuestHelper {

const PlayerGameProgress& CurrentProgress();

/// None for no goal.
ProgressType QuestTypeToProgressType(NewQuestType type);
/// What was done since the quest was given; -1 for a quest of an unknown type.
std::int64_t GetQuestProgress(const IQuestData& quest,
                              const PlayerGameProgress& progress = CurrentProgress());
bool IsQuestGoalSatisfied(const IQuestData& quest, const PlayerGameProgress& progress = CurrentProgress());
std::string GetQuestText(const IQuestData& quest, bool isCompleted);

}  // namespace NewQuestHelper

/// The quests of a day or a week, which the server gives together. Counts are 0 while there are none.
template <class Set>
struct QuestSetExtension {
  static bool IsQuestDone(const Set& set, int questId);
  static void CompleteQuest(Set& set, int questId);
  static int GetQuestCount(const std::optional<Set>& set);
  static int GetCompletableCount(const std::optional<Set>& set,
                                 const PlayerGameProgress& progress = NewQuestHelper::CurrentProgress());
  static int GetDoneCount(const std::optional<Set>& set);
  /// Seconds until the next quests come; below 0 once they are due.
  static int GetLeftSecs(const std::optional<Set>& set);
};
using QuestDailyExtension = QuestSetExtension<PlayerData_QuestDaily>;
using QuestWeeklyExtension = QuestSetExtension<PlayerData_QuestWeekly>;

/// The quest that counts watched advertisements.
namespace QuestLargeAdBoxExtension {

int GetLeftSecs(const PlayerData_QuestLargeAdBox& box);
std::int64_t GetQuestProgress(const PlayerData_QuestLargeAdBox& box,
                              const PlayerGameProgress& progress = NewQuestHelper::CurrentProgress());
bool IsQuestGoalSatisfied(const PlayerData_QuestLargeAdBox& box,
                          const PlayerGameProgress& progress = NewQuestHelper::CurrentProgress());
bool IsDayLimitExceeded(const PlayerData_QuestLargeAdBox& box);

}  // namespace QuestLargeAdBoxExtension
}  // namespace Viza
