#include "records/deals.h"
#include "records/player_keys.h"
#include "services/functions/server_functions.h"

// Deals whose prices are money. There is no store, so they are empty; but the client needs the records, and
// asks again for those that it doesn't get.

namespace Viza {
namespace {

JsonObject UpdateHotDeal(FunctionCall& call, const NoParameters&) {
  auto deal = call.account.Read<PlayerData_HotDeal>(PlayerDataKey::hotDeal);
  if (deal.updatedAt == 0) {
    deal.updatedAt = call.now;
    call.account.Write(PlayerDataKey::hotDeal, deal);
  }
  JsonObject reply;
  reply.Add("hotDeal", ToJson(deal));
  return reply;
}
SERVER_FUNCTION(updateHotDeal, UpdateHotDeal)

JsonObject CheckBonusPromotion(FunctionCall& call, const NoParameters&) {
  JsonObject reply;
  reply.Add("bonusPromotion", ToJson(PlayerData_BonusPromotion{.updatedAt = call.now}));
  return reply;
}
SERVER_FUNCTION(checkBonusPromotion, CheckBonusPromotion)

JsonObject CheckSupportPackage(FunctionCall&, const NoParameters&) { throw Refused("there is no store"); }
SERVER_FUNCTION(checkSupportPackageLegend1, CheckSupportPackage)

}  // namespace
}  // namespace Viza
