#pragma once
#include <vector>

#include "records/player_records.h"
#include "rules/rewards/chest.h"
#include "rules/rewards/reward_records.h"
#include "services/functions/server_functions.h"

// The functions that charge players and give them rewards. They also count the currencies and towers in the
// player's progress, which quests use.

namespace Viza {

struct GarageTrophyReward;

/// Takes a price from the player's currencies or tickets. Refuses if the player doesn't have enough, or was
/// shown a different price.
void Pay(FunctionCall& call, PriceType price, int amount);
/// Takes tickets from the player. Refuses if they don't have enough. For example: PayTicket(call,
/// &InventoryTicket::MirrorMode, 1).
void PayTicket(FunctionCall& call, int InventoryTicket::* kind, int amount);

/// Gives the player everything that a result contains.
void GrantAll(FunctionCall& call, const AddedResult& result);
/// Gives the player a reward. A chest is opened immediately.
AddedResult Grant(FunctionCall& call, const MailReward& reward);
/// The reward of a step on the trophy road.
MailReward GetStepReward(const GarageTrophyReward& step);
/// Gives the player the reward with this id in shop.json, as used in quests, seasons and calendars.
AddedResult GrantShopReward(FunctionCall& call, int rewardId);
/// Converts a reward in shop.json to the form that mails contain and `Grant` accepts.
MailReward ToMailReward(int shopRewardId);

/// The towers of a rarity that the player can win.
std::vector<VizaType> GetWinnableTowers(const FunctionCall& call, Rarity rarity);
/// Draws the contents of a chest, or of several identical ones, and gives them to the player.
AddedResult OpenChest(FunctionCall& call, const Chest& chest, int count = 1);
/// Like OpenChest, but also counts the chests as bought in the shop. Doesn't charge their price.
AddedResult OpenBoughtChests(FunctionCall& call, const std::vector<Chest>& chests, PriceType price);

Functions::GrantedRewards MakeGrantReply(std::vector<AddedResult> results);

}  // namespace Viza
