#pragma once
#include <cstdint>
#include <string_view>

#include "rules/quests/achievement.h"
#include "rules/quests/quest_kinds.h"
#include "rules/quests/quest_types.h"

namespace Viza {

struct PlayerDataRecords;

/// How far a player is in the achievements. Each is a row of goals over one counter; a player's step is the
/// goal that comes next.
namespace AchievementHelper {

std::string_view GetAchievementText(AchievementType type);

/// The counter that measures it.
ProgressType AchievementTypeToProgressType(AchievementType type);

inline bool IsAchievementRelatedWithPlayerGameProgress(AchievementType type) {
  return AchievementTypeToProgressType(type) != ProgressType::None;
}

int GetStep(const PlayerDataRecords& player, const AchievementItem& item);
/// The last goal, once all are reached.
AchievementStep GetCurrentAchievementValues(const PlayerDataRecords& player, const AchievementItem& item);
int GetCurrentAchievementGoal(const PlayerDataRecords& player, const AchievementItem& item);
/// 0 for the first goal.
int GetPrevAchievementGoal(const PlayerDataRecords& player, const AchievementItem& item);
std::int64_t GetAchievementProgress(const PlayerDataRecords& player, const AchievementItem& item);
bool IsAchievementGoalSatisfied(const PlayerDataRecords& player, const AchievementItem& item);
/// Whether goals are left.
bool IsPlayerOnAchievement(const PlayerDataRecords& player, const AchievementItem& item);
/// How many rewards can be claimed.
int GetSatisfiedAchievementCount(const PlayerDataRecords& player, const Achievement& achievement);

}  // namespace AchievementHelper
}  // namespace Viza
