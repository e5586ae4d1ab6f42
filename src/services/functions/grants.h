#pragma once
#include <string_view>

#include "rules/chest.h"
#include "rules/reward_records.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// Takes a price from the player's currencies or tickets; refuses when there is not enough.
void Pay(FunctionCall& call, PriceType price, int amount);

/// Gives the player what a reward names, and counts it as progress.
AddedResult Grant(FunctionCall& call, const MailReward& reward);
/// Opens a chest: draws its contents and gives them.
AddedResult OpenChest(FunctionCall& call, const Chest& chest);

/// Grants a reward of the shop by the number that quests and calendars name it with.
AddedResult GrantShopReward(FunctionCall& call, int rewardId);

/// The members of a reply by which the client shows and credits one reward.
JsonObject RewardMembers(const AddedResult& result);

}  // namespace Viza
