#pragma once
#include "records/leaderboard_requests.h"
#include "services/accounts/account.h"

namespace Viza {

struct Clan;

void SetClanFields(const Clan& clan, GroupLeaderboardRow& row);

/// Returns a player's row in a leaderboard, without points. `reader` is the player who requests the
/// leaderboard.
GroupLeaderboardRow GetPlayerRow(const Account& player, const Account& reader);

}  // namespace Viza
