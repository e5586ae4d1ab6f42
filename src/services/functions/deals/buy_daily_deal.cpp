#include <array>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/ranks/trophy_rule.h"
#include "services/functions/deals/daily_deal.h"
#include "services/functions/grants.h"

namespace Viza {
namespace {

constexpr std::array kOpenFromTier = {1, 1, 1, 3, 6, 9};  // by the offer's place

struct Parameters {
  int updatedAt = 0;  // of the offers that the player sees
  int dailyDealId = -1;
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (updatedAt, dailyDealId))

JsonObject BuyOffer(FunctionCall& call, const Parameters& parameters) {
  PlayerData_DailyDeal deal = CheckDailyDeal(call).record;
  if (parameters.updatedAt != deal.updatedAt) throw Refused("the offers have changed");
  const auto place = static_cast<std::size_t>(parameters.dailyDealId);
  if (place >= deal.deals.size()) throw Refused("no such offer");
  CommonReward& offer = deal.deals[place];
  if (offer.collected) throw Refused("bought already");
  if (offer.amount < 1) throw Refused("no tower was left for this offer");
  const auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  if (TrophyRule::GetTier(player.max_battle_trophy) < kOpenFromTier.at(place))
    throw Refused("this offer is not open yet");

  Pay(call, offer.price, offer.priceAmount);
  offer.collected = true;
  call.account.Write(PlayerDataKey::dailyDeal, deal);
  call.account.CountProgress(ProgressType::BuyDailyDealItem, 1);
  const bool isChest = offer.type == RewardType::Chest;
  return RewardMembers(isChest ? OpenBoughtChest(call, offer.chest, offer.price) : GrantOffer(call, offer));
}
SERVER_FUNCTION(buyDailyDeal, BuyOffer)

}  // namespace
}  // namespace Viza
