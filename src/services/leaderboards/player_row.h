#pragma once
#include "records/leaderboard_requests.h"
#include "services/accounts/account.h"

namespace Viza {

struct Clan;

void ShowClan(const Clan& clan, GroupLeaderboardRow& row);

/// What a leaderboard shows of a player, without points. `reader` is the one who asks for it.
GroupLeaderboardRow PlayerRow(const Account& player, const Account& reader);

}  // namespace Viza
