#include "records/functions/deals.h"
#include "records/functions/shop.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "services/functions/deals/daily_deal.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

GrantedReward Handle(FunctionCall& call, const BuyDailyDeal& request) {
  PlayerData_DailyDeal deal = RefreshDailyDealIfDue(call).record;
  if (request.updatedAt != deal.updatedAt) throw Refused(std::string(kOfferChanged));
  const auto index = static_cast<std::size_t>(request.dailyDealId);
  if (index >= deal.deals.size()) throw Refused("no such offer");
  CommonReward& offer = deal.deals[index];
  if (offer.collected) throw Refused(std::string(kOfferChanged));
  if (offer.amount < 1) throw Refused("this offer is empty");
  const auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  if (TrophyRule::GetTier(player.max_battle_trophy) < Constants::dailyDealUnlockTiers.at(index))
    throw Refused("this offer is not unlocked yet");

  Pay(call, offer.price, offer.priceAmount);
  offer.collected = true;
  call.account.Write(PlayerDataKey::dailyDeal, deal);
  call.account.AddProgress(ProgressType::BuyDailyDealItem, 1);
  const bool isChest = offer.type == RewardType::Chest;
  return {isChest ? OpenBoughtChests(call, {offer.chest}, offer.price) : GrantOffer(call, offer)};
}
REGISTER_SERVER_FUNCTION(BuyDailyDeal)

}  // namespace
}  // namespace Viza::Functions
