#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "rules/quests/quest_types.h"
#include "rules/time_helper.h"
#include "rules/towers/tower_types.h"

namespace Viza {

struct PlayerData_SevenDaysMission;
struct QuestFacts;
struct SevenDaysMission_MainReward;
struct SevenDaysMission_MissionInfo;

/// The seven-day missions: their progress, and the remaining time.
namespace SevenDaysMissionHelper {

/// The mission's type; None if it is unknown.
SevenDaysMissionType GetMissionType(const SevenDaysMission_MissionInfo& mission);
/// The player's progress; -1 if the mission's type or rarity is unknown.
std::int64_t GetMissionProgress(const QuestFacts& player, const SevenDaysMission_MissionInfo& mission);
int GetMaxValue(const SevenDaysMission_MissionInfo& mission);
bool IsMissionGoalSatisfied(const QuestFacts& player, const SevenDaysMission_MissionInfo& mission);
/// Whether the goal is reached, but the reward isn't claimed yet.
bool IsClaimable(const QuestFacts& player, const SevenDaysMission_MissionInfo& mission);
/// The lowest rarity that counts for a mission of the type AcquireTowersAboveGrade, or None.
Rarity GetGrade(const SevenDaysMission_MissionInfo& mission);

/// The position of the player's points on a slider with one unit for each main reward. If the points have
/// just reached a reward, the position is slightly beyond that reward, unless it is the last one.
float GetSliderValue(const SevenDaysMission_MainReward& rewards);

// ---- Times

/// Whether the time for the missions is over. Also true without missions.
bool IsLimitTimeOver(const std::optional<PlayerData_SevenDaysMission>& missions);
/// The time at which the day after `daysTabUnlockIndex` opens. For the last day, the time at which the
/// missions end. Days are counted from 0.
int GetNextDaysUnlockTimestamp(const PlayerData_SevenDaysMission& missions, int daysTabUnlockIndex);
/// Seconds until the next day opens. Once the last day has opened, seconds until the missions end. Negative
/// if that time has passed.
std::int64_t GetLeftSecsNextDays(const PlayerData_SevenDaysMission& missions);
/// The remaining time in its largest unit.
std::string LobbyButtonTimeToString(Ticks left);
/// The remaining time in up to two units, for example "2 d 3 h" or "2h 5min".
std::string PopupTimeToString(Ticks left);

}  // namespace SevenDaysMissionHelper
}  // namespace Viza
