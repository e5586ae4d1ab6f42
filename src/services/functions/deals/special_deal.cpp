#include "records/functions/deals.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/ranks/trophy_rule.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

constexpr std::string_view kKey = ".special_deal";

/// Packages are sold for money only, and there is no store: the record stays without them.
SpecialDealNews Answer(FunctionCall& call, const CheckSpecialDeal&) {
  auto deal = call.account.Read<PlayerData_SpecialDeal>(kKey);
  const int tier =
      TrophyRule::GetTier(call.account.Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy);
  const bool hasChanged = deal.lastTier != tier;
  deal.lastTier = tier;
  deal.updatedAt = call.now;  // the client asks again for an old one
  call.account.Write(kKey, deal);
  return {std::move(deal), hasChanged};
}
ANSWERS(CheckSpecialDeal)

GrantedRewards Answer(FunctionCall& call, const BuyExtraDeal& asked) {
  auto special = call.account.Read<PlayerData_SpecialDeal>(kKey);
  const auto deal = std::ranges::find(special.extraDeals, asked.extraId, &ExtraDeal::extraId);
  if (deal == special.extraDeals.end() || deal->expiredAt <= call.now) throw Refused("not on offer");
  if (deal->purchased) throw Refused("bought already");
  Pay(call, deal->priceType, deal->priceAmount);
  deal->purchased = true;
  call.account.Write(kKey, special);
  return ReplyWith({Grant(call, {.type = RewardType::Chest, .amount = 1, .chestId = deal->chestId})});
}
ANSWERS(BuyExtraDeal)

}  // namespace
}  // namespace Viza::Functions
