#pragma once
#include "records/leaderboard_requests.h"
#include "services/accounts/account.h"

namespace Viza {

struct Clan;

void ShowClan(const Clan& clan, GroupLeaderboardRow& row);

/// A player's row in a leaderboard, without points. `reader` is the player who requests it. Rows are cached
/// until their contents change, because a leaderboard has a hundred players with long records.
GroupLeaderboardRow PlayerRow(const Account& player, const Account& reader);

/// Creates the cache. Call it once, before `PlayerRow`.
void KeepPlayerRows(Database& database);

}  // namespace Viza
