#pragma once
#include <string>
#include <vector>

#include "engine/event.h"
#include "engine/routine.h"
#include "engine/world.h"
#include "player/lobby/battle_arena_notifier.h"
#include "records/leaderboard_requests.h"

/// Requests leaderboards from the server. The caller runs the routine, and the reply arrives as an event. If
/// the server can't be reached, no event is raised.
namespace Viza::LeaderboardRequests {

Routine GetLocalLeaderboard(LocalLeaderboardRequestType type, std::string group_key);
Routine GetWeeklyDungeonLeaderboard(std::string groupKey);
Routine GetWeeklyClanDungeonLeaderboard(std::string groupKey);

inline const PerWorld<Event<const BattleArenaNotifier::BattleArenaData&>> BattleArenaDataReceived;
inline const PerWorld<Event<>> LocalLeaderboardNewAllocated;
inline const PerWorld<Event<const std::vector<WeeklyDungeonLeaderboardRow>&>>
    WeeklyDungeonLeaderboardReceived, WeeklyClanDungeonLeaderboardReceived;

}  // namespace Viza::LeaderboardRequests
