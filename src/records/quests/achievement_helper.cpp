/*
 * Combines the player's claimed steps with an achievement's list of goals and the counter of the
 * same name. The stored step is both the number of claimed goals and the index of the next one in
 * Organized(), and the other functions build on that. Once all goals are claimed, the step equals
 * the size of the list, which GetStepValues clamps and IsPlayerOnAchievement detects.
 */
#include "records/quests/achievement_helper.h"

#include <algorithm>

#include "records/player_data_records.h"
#include "rules/quests/quest_kinds.h"
#include "texts/enum_texts.h"

namespace Viza::AchievementHelper {

namespace {

/// Returns the goal and reward of a step. After the last step, returns those of the last one.
AchievementStep GetStepValues(const AchievementItem& item, int step) {
  const std::vector<AchievementStep> row = item.Organized();
  // Without this return, std::clamp would get an upper bound of -1 below its lower bound of 0,
  // which is undefined.
  if (row.empty()) return {};
  // With 5 goals, steps 0 to 4 select their own row, and step 5 selects row 4 again.
  return row[static_cast<std::size_t>(std::clamp(step, 0, static_cast<int>(row.size()) - 1))];
}

}  // namespace

std::string_view GetAchievementText(AchievementType type) { return Texts::achievementTypeToStringMap[type]; }

ProgressType AchievementTypeToProgressType(AchievementType type) {
  // An achievement's counter has the same name as its type.
  return ValueOf<ProgressType>(NameOf(type)).value_or(ProgressType::None);
}

int GetStep(const PlayerDataRecords& player, const AchievementItem& item) {
  return player.achievement.GetStep(item.type);
}

AchievementStep GetCurrentAchievementValues(const PlayerDataRecords& player, const AchievementItem& item) {
  return GetStepValues(item, GetStep(player, item));
}

int GetCurrentAchievementGoal(const PlayerDataRecords& player, const AchievementItem& item) {
  return GetCurrentAchievementValues(player, item).goal;
}

int GetPrevAchievementGoal(const PlayerDataRecords& player, const AchievementItem& item) {
  const int step = GetStep(player, item);
  // At step 2, the goals with index 0 and 1 are claimed, so the previous goal is the one with
  // index 1.
  return step < 1 ? 0 : GetStepValues(item, step - 1).goal;
}

std::int64_t GetAchievementProgress(const PlayerDataRecords& player, const AchievementItem& item) {
  return player.gameProgress.GetProgressValue(AchievementTypeToProgressType(item.type));
}

bool IsAchievementGoalSatisfied(const PlayerDataRecords& player, const AchievementItem& item) {
  return GetAchievementProgress(player, item) >= GetCurrentAchievementGoal(player, item);
}

bool IsPlayerOnAchievement(const PlayerDataRecords& player, const AchievementItem& item) {
  return GetStep(player, item) < static_cast<int>(item.Organized().size());
}

int GetSatisfiedAchievementCount(const PlayerDataRecords& player, const Achievement& achievement) {
  return static_cast<int>(std::ranges::count_if(achievement.achievements, [&](const AchievementItem& item) {
    // The first check is needed because a finished achievement still reports its last goal, which
    // the counter would normally satisfy.
    return IsPlayerOnAchievement(player, item) && IsAchievementGoalSatisfied(player, item);
  }));
}

}  // namespace Viza::AchievementHelper
