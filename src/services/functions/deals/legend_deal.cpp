#include "records/functions/deals.h"
#include "records/player_keys.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "services/functions/deals/refresh.h"
#include "services/functions/grants.h"
#include "services/functions/refreshed_record.h"
#include "services/random_picks.h"

namespace Viza::Functions {
namespace {

constexpr std::size_t kLegendOfferCount = 3;

/// Replaces the deal's offers with random legendary towers, and saves the deal.
void ReplaceLegendOffers(FunctionCall& call, PlayerData_LegendDeal& deal) {
  const std::vector<GarageLegendDeal>& products = TitleData::instance().garage().legendDeals;
  deal.deals.clear();
  for (const VizaType tower :
       PickSeveral(call.random, GetWinnableTowers(call, Rarity::Legend), kLegendOfferCount)) {
    const std::size_t index = deal.deals.size();
    const GarageLegendDeal product =
        index < products.size() ? products[index] : GarageLegendDeal{.amount = 1};
    deal.deals.push_back({.id = static_cast<int>(index),
                          .rarity = std::string(NameOf(Rarity::Legend)),
                          .towerType = std::string(NameOf(tower)),
                          .amount = product.amount,
                          .shopId = product.shopId,
                          .productId = product.productId});
  }
  UpdateOfferTimesAndRefreshCount(call, deal);
  call.account.Write(PlayerDataKey::legend_deal, deal);
}

RefreshedRecord<PlayerData_LegendDeal> RefreshLegendDealIfDue(FunctionCall& call) {
  auto deal = call.account.Read<PlayerData_LegendDeal>(PlayerDataKey::legend_deal);
  if (!IsRefreshDue(call, deal, kLegendOfferCount)) return {std::move(deal)};
  ReplaceLegendOffers(call, deal);
  return {std::move(deal), true};
}

LegendDealReply Handle(FunctionCall& call, const CheckLegendDeal&) {
  const auto [deal, isNew] = RefreshLegendDealIfDue(call);
  return {deal, isNew};
}
REGISTER_SERVER_FUNCTION(CheckLegendDeal)

LegendDealReply Handle(FunctionCall& call, const RenewLegendDeal&) {
  PlayerData_LegendDeal deal = RefreshLegendDealIfDue(call).record;
  ConsumeRefreshAndGetPrice(deal.refreshCount);  // the returned price isn't charged: this renewal is free
  ReplaceLegendOffers(call, deal);
  return {std::move(deal), true};
}
REGISTER_SERVER_FUNCTION(RenewLegendDeal)

}  // namespace
}  // namespace Viza::Functions
