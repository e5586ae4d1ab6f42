#pragma once
#include <optional>
#include <vector>

#include "records/player_records.h"
#include "rules/rewards/chest.h"
#include "rules/rewards/reward_records.h"
#include "services/functions/server_functions.h"

// What server functions take from a player and give to one. All of it is counted as progress.

namespace Viza {

struct GarageTrophyReward;

/// Takes a price from the player's currencies or tickets; refuses when there is not enough, or when he has
/// read another one.
void Pay(FunctionCall& call, PriceType price, int amount);
/// The same for the tickets that are no price in the shop: PayTicket(call, &InventoryTicket::MirrorMode, 1).
void PayTicket(FunctionCall& call, int InventoryTicket::*kind, int amount);

/// Gives the player all that a result names.
void Credit(FunctionCall& call, const AddedResult& result);
/// Gives the player what a reward names; a chest is opened at once.
AddedResult Grant(FunctionCall& call, const MailReward& reward);
/// What a step of the trophy road gives, at once or by letter.
MailReward RewardOf(const GarageTrophyReward& step);
/// Grants a reward of the shop by the number that quests, seasons and calendars name it with.
AddedResult GrantShopReward(FunctionCall& call, int rewardId);
/// The same reward for a letter, which gives it when it is read.
MailReward ForLetter(int shopRewardId);

/// The towers of a rarity that the player can win.
std::vector<VizaType> WinnableTowers(const FunctionCall& call, Rarity rarity);
/// Draws the contents of a chest, or of several alike, and gives them.
AddedResult OpenChest(FunctionCall& call, const Chest& chest, int count = 1);
/// The same for chests that the player has paid for in the shop.
AddedResult OpenBoughtChests(FunctionCall& call, const std::vector<Chest>& chests, PriceType price);

/// The reply by which the client shows and credits several rewards; for one there is GrantedReward.
Functions::GrantedRewards ReplyWith(std::vector<AddedResult> results);

}  // namespace Viza
