#pragma once
#include <optional>

#include "records/player_season.h"
#include "rules/ranks/season.h"
#include "services/functions/server_functions.h"

namespace Viza {

bool IsRunning(const Season& season);

/// The record with which a player enters the season that runs.
PlayerData_Season EnterSeason();

/// Notes the player's trophies of the season that runs, after a battle changed them.
void EnterStanding(const FunctionCall& call);

/// Closes the player's season when it is over: the prize comes as mail, once. Nothing for a player without a
/// place, or when it is closed already.
std::optional<PlayerSeasonResult> CloseSeason(FunctionCall& call);

}  // namespace Viza
