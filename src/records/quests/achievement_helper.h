#pragma once
#include <cstdint>
#include <string_view>

#include "rules/quests/achievement.h"
#include "rules/quests/quest_kinds.h"
#include "rules/quests/quest_types.h"

namespace Viza {

struct PlayerDataRecords;

/// The player's progress in the achievements. Each achievement is a series of goals for one counter. The
/// player's step is the number of goals whose reward was claimed.
namespace AchievementHelper {

std::string_view GetAchievementText(AchievementType type);

/// The counter that the achievement's goals refer to.
ProgressType AchievementTypeToProgressType(AchievementType type);

inline bool IsAchievementRelatedWithPlayerGameProgress(AchievementType type) {
  return AchievementTypeToProgressType(type) != ProgressType::None;
}

int GetStep(const PlayerDataRecords& player, const AchievementItem& item);
/// The goal whose reward is claimed next, or the last goal if all were claimed.
AchievementStep GetCurrentAchievementValues(const PlayerDataRecords& player, const AchievementItem& item);
int GetCurrentAchievementGoal(const PlayerDataRecords& player, const AchievementItem& item);
/// The goal whose reward was claimed last; 0 if none was claimed.
int GetPrevAchievementGoal(const PlayerDataRecords& player, const AchievementItem& item);
std::int64_t GetAchievementProgress(const PlayerDataRecords& player, const AchievementItem& item);
bool IsAchievementGoalSatisfied(const PlayerDataRecords& player, const AchievementItem& item);
/// Whether there is a goal whose reward hasn't been claimed yet.
bool IsPlayerOnAchievement(const PlayerDataRecords& player, const AchievementItem& item);
/// The number of achievements with a reward that can be claimed now.
int GetSatisfiedAchievementCount(const PlayerDataRecords& player, const Achievement& achievement);

}  // namespace AchievementHelper
}  // namespace Viza
