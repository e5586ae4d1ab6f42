#pragma once
#include "records/deals.h"
#include "rules/rewards/reward_records.h"
#include "services/functions/refreshed_record.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// Returns the player's daily deal, and renews it first if that is due.
RefreshedRecord<PlayerData_DailyDeal> RefreshDailyDealIfDue(FunctionCall& call);
/// Replaces all six offers, even if that isn't due.
void ReplaceDailyOffers(FunctionCall& call, PlayerData_DailyDeal& deal);

/// The value of a chest's cards, in coins or diamonds. It is calculated for a player without trophies, so it
/// is the same for all players.
int GetChestCardsPrice(std::string_view chestId, PriceType price);

/// Gives the player the contents of an offer. Doesn't charge the price.
AddedResult GrantOffer(FunctionCall& call, const CommonReward& offer);

}  // namespace Viza
