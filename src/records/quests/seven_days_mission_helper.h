#pragma once
#include <cstdint>

#include "rules/quests/quest_types.h"

namespace Viza {

struct PlayerDataRecords;
struct SevenDaysMission_MissionInfo;

/// How far a player is in a mission of the first seven days.
namespace SevenDaysMissionHelper {

/// None when there is no such type.
SevenDaysMissionType GetMissionType(const SevenDaysMission_MissionInfo& mission);
/// -1 for a mission that can't be done.
std::int64_t GetMissionProgress(const PlayerDataRecords& player, const SevenDaysMission_MissionInfo& mission);
int GetMaxValue(const SevenDaysMission_MissionInfo& mission);
bool IsMissionGoalSatisfied(const PlayerDataRecords& player, const SevenDaysMission_MissionInfo& mission);

}  // namespace SevenDaysMissionHelper
}  // namespace Viza
