#pragma once
#include "records/deals.h"
#include "rules/rewards/reward_records.h"
#include "services/functions/checked.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// The player's daily deal, made anew when its time has come.
Checked<PlayerData_DailyDeal> CurrentDailyDeal(FunctionCall& call);
/// Replaces all six offers, whatever the time.
void MakeDailyOffers(FunctionCall& call, PlayerData_DailyDeal& deal);

/// What a chest costs, for coins or diamonds: as much as its cards, for a player without trophies. As in the
/// rest of the shop, a chest grows with them, and its price doesn't.
int PriceOfChest(std::string_view chestId, PriceType price);

/// Gives what an offer holds. The price is the caller's business.
AddedResult GrantOffer(FunctionCall& call, const CommonReward& offer);

}  // namespace Viza
