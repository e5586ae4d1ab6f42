#include "records/functions/deals.h"
#include "records/player_keys.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "services/draws.h"
#include "services/functions/checked.h"
#include "services/functions/deals/refresh.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

constexpr std::size_t kLegendOffers = 3;

/// Replaces the deal's offers with random legendary towers, and saves the deal.
void MakeOffers(FunctionCall& call, PlayerData_LegendDeal& deal) {
  const std::vector<GarageLegendDeal>& products = TitleData::instance().garage().legendDeals;
  deal.deals.clear();
  for (const VizaType tower : DrawSome(call.chance, WinnableTowers(call, Rarity::Legend), kLegendOffers)) {
    const std::size_t place = deal.deals.size();
    const GarageLegendDeal product =
        place < products.size() ? products[place] : GarageLegendDeal{.amount = 1};
    deal.deals.push_back({.id = static_cast<int>(place),
                          .rarity = std::string(NameOf(Rarity::Legend)),
                          .towerType = std::string(NameOf(tower)),
                          .amount = product.amount,
                          .shopId = product.shopId,
                          .productId = product.productId});
  }
  DateNewOffers(call, deal);
  call.account.Write(PlayerDataKey::legend_deal, deal);
}

Checked<PlayerData_LegendDeal> CheckLegends(FunctionCall& call) {
  auto deal = call.account.Read<PlayerData_LegendDeal>(PlayerDataKey::legend_deal);
  if (!IsDue(call, deal, kLegendOffers)) return {std::move(deal)};
  MakeOffers(call, deal);
  return {std::move(deal), true};
}

LegendDealReply Handle(FunctionCall& call, const CheckLegendDeal&) {
  const auto [deal, isNew] = CheckLegends(call);
  return {deal, isNew};
}
REGISTER_SERVER_FUNCTION(CheckLegendDeal)

LegendDealReply Handle(FunctionCall& call, const RenewLegendDeal&) {
  PlayerData_LegendDeal deal = CheckLegends(call).record;
  CountRefresh(deal.refreshCount);  // the returned price isn't charged: this renewal is free
  MakeOffers(call, deal);
  return {std::move(deal), true};
}
REGISTER_SERVER_FUNCTION(RenewLegendDeal)

}  // namespace
}  // namespace Viza::Functions
