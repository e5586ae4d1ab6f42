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

/// The missions of a player's first seven days: how far the player is in each, and how long they still run.
namespace SevenDaysMissionHelper {

/// None when there is no such type.
SevenDaysMissionType GetMissionType(const SevenDaysMission_MissionInfo& mission);
/// -1 for a mission that can't be done.
std::int64_t GetMissionProgress(const QuestFacts& player, const SevenDaysMission_MissionInfo& mission);
int GetMaxValue(const SevenDaysMission_MissionInfo& mission);
bool IsMissionGoalSatisfied(const QuestFacts& player, const SevenDaysMission_MissionInfo& mission);
/// Done, but its reward not taken yet.
bool IsClaimable(const QuestFacts& player, const SevenDaysMission_MissionInfo& mission);
/// The rarity of the towers that a mission asks for; None for other missions.
Rarity GetGrade(const SevenDaysMission_MissionInfo& mission);

/// Where the points lie on a bar on which each main reward takes one unit; a reached reward lies behind it.
float GetSliderValue(const SevenDaysMission_MainReward& rewards);

// ---- Times

/// Also without missions.
bool IsLimitTimeOver(const std::optional<PlayerData_SevenDaysMission>& missions);
/// When the day after this one opens, counted from 0; after the last day, when all of it ends.
int GetNextDaysUnlockTimestamp(const PlayerData_SevenDaysMission& missions, int daysTabUnlockIndex);
/// Seconds until the next day opens; below 0 once the server has a newer state.
std::int64_t GetLeftSecsNextDays(const PlayerData_SevenDaysMission& missions);
/// What is left, by its largest unit.
std::string LobbyButtonTimeToString(Ticks left);
/// By its two largest units.
std::string PopupTimeToString(Ticks left);

}  // namespace SevenDaysMissionHelper
}  // namespace Viza
