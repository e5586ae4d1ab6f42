#include "records/functions/deals.h"
#include "records/player_keys.h"
#include "services/functions/server_functions.h"

// Deals whose prices are money. There is no store, so they are empty; but the client needs the records, and
// asks again for those that it doesn't get.

namespace Viza::Functions {
namespace {

HotDealNews Answer(FunctionCall& call, const UpdateHotDeal&) {
  auto deal = call.account.Read<PlayerData_HotDeal>(PlayerDataKey::hotDeal);
  if (deal.updatedAt == 0) {
    deal.updatedAt = call.now;
    call.account.Write(PlayerDataKey::hotDeal, deal);
  }
  return {deal};
}
ANSWERS(UpdateHotDeal)

BonusPromotionNews Answer(FunctionCall& call, const CheckBonusPromotion&) {
  return {PlayerData_BonusPromotion{.updatedAt = call.now}};
}
ANSWERS(CheckBonusPromotion)

NoReply Answer(FunctionCall&, const CheckSupportPackageLegend1&) { throw Refused("there is no store"); }
ANSWERS(CheckSupportPackageLegend1)

}  // namespace
}  // namespace Viza::Functions
