#pragma once
#include <optional>

#include "records/player_season.h"
#include "rules/ranks/season.h"
#include "services/functions/server_functions.h"

namespace Viza {

bool IsRunning(const Season& season);

/// Whether the season that a player has entered ran at that Unix second. Some enter the next one much later.
bool RanAt(const PlayerData_Season& player, std::int64_t time);
/// A pass ends with its season, also while its owner is away.
inline bool HasPass(const PlayerData_Season& player, std::int64_t time = TimeHelper::NowTimestamp()) {
  return player.PassQuori && RanAt(player, time);
}

/// The number by which players know a season.
int DisplayNumber(int season);

/// The record with which a player enters the season that runs.
PlayerData_Season EnterSeason();

/// Notes the player's trophies of his season, after a battle changed them that was begun at that Unix second.
/// The last battle of a season may end in the next.
void EnterStanding(const FunctionCall& call, std::int64_t begunAt);

/// Closes the player's season when it is over: the prize comes as mail, once. Nothing for a player without a
/// place.
std::optional<PlayerSeasonResult> CloseSeason(FunctionCall& call);

}  // namespace Viza
