#pragma once
#include <optional>

#include "records/player_season.h"
#include "rules/ranks/season.h"
#include "services/functions/server_functions.h"

namespace Viza {

bool IsRunning(const Season& season);

/// The record with which a player enters the season that runs.
PlayerData_Season EnterSeason();

/// Notes the player's trophies of his season, after a battle changed them that was begun at that Unix second.
/// The last battle of a season may end in the next.
void EnterStanding(const FunctionCall& call, std::int64_t begunAt);

/// Closes the player's season when it is over: the prize comes as mail, once. Nothing for a player without a
/// place, or when it is closed already.
std::optional<PlayerSeasonResult> CloseSeason(FunctionCall& call);

}  // namespace Viza
