#pragma once
#include "records/leaderboard_requests.h"
#include "services/accounts/account.h"

namespace Viza {

struct Clan;

void ShowClan(const Clan& clan, GroupLeaderboardRow& row);

/// What a leaderboard shows of a player, without points. `reader` is the one who asks for it. All else is
/// kept ready until something of it changes: a board has a hundred players, and their records are long.
GroupLeaderboardRow PlayerRow(const Account& player, const Account& reader);

/// Once, before that.
void KeepPlayerRows(Database& database);

}  // namespace Viza
