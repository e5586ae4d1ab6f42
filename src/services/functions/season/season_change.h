#pragma once
#include <optional>

#include "records/player_season.h"
#include "rules/ranks/season.h"
#include "services/functions/server_functions.h"

namespace Viza {

bool IsRunning(const Season& season);

/// Whether the player's season was running at this Unix second. Players stay in a season after its end, until
/// they enter the next one.
bool WasSeasonRunningAt(const PlayerData_Season& player, std::int64_t time);
/// Whether the player has a pass, and its season was running at `time`, in Unix seconds. So a pass ends with
/// its season, even if the player hasn't entered the next one.
inline bool HasPass(const PlayerData_Season& player, std::int64_t time = TimeHelper::NowTimestamp()) {
  return player.PassQuori && WasSeasonRunningAt(player, time);
}

/// The season's number as shown to players.
int GetSeasonDisplayNumber(int season);

/// The record with which a player enters the current season.
PlayerData_Season MakeSeasonRecord();
/// If passes are free on this server, gives one to a player who has entered the current season without it.
/// Returns whether the player has received it.
bool TryGrantFreePass(const FunctionCall& call);

/// Call this after a battle that began at `battleStartedAt`, in Unix seconds. Saves the player's trophies in
/// the ranking of their season, if the season was running then.
void SaveSeasonStanding(const FunctionCall& call, std::int64_t battleStartedAt);

/// Mails the player the prize of their season, and the rewards of its track that they have reached but not
/// claimed. A repeated call doesn't send these again. Returns the player's result; empty if they aren't in
/// the ranking.
std::optional<PlayerSeasonResult> MailSeasonRewards(FunctionCall& call);

}  // namespace Viza
