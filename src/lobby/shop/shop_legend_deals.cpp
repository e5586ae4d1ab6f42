/*
 * Shows tower offers in a section that appears only when the server's settings and the player's
 * trophies allow it. The constructor hands the base class the functions with which it reads,
 * checks and renews the offers, so this class mostly fills items and decides on visibility.
 * Changes in the player's data or offers update everything, while a change in trophies just
 * repeats the visibility check.
 */
#include "lobby/shop/shop_legend_deals.h"

#include "core/app_service.h"
#include "core/content/example_content.h"
#include "core/platform/customer_support_manager.h"
#include "core/platform/tracking_manager.h"
#include "lobby/shop/shop_legend_deals_item.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "texts/shop.h"

namespace Viza {

REGISTER_COMPONENT(ShopLegendDeals);

ShopLegendDeals::ShopLegendDeals()
    : RenewedDeals({.getRefreshState = []() -> std::optional<RefreshState> {
                      const auto& deal = PlayerData::instance().legend_deal;
                      // Without offers there is no refresh count or time to report, and an empty
                      // result keeps this apart from a count of 0.
                      if (!deal) return std::nullopt;
                      return RefreshState{deal->refreshCount, deal->nextRefreshTimestamp};
                    },
                    .check = ShopComponent::CheckLegendDeal,
                    .renew = ShopComponent::RenewLegendDeal,
                    .renewedText = Texts::legendMarketRefreshed,
                    .isRenewalFree = true}) {}

void ShopLegendDeals::Init() {
  PlayerData::instance().LegendDealChanged.Add(this, &ShopLegendDeals::OnLegendDealChanged);
  playerDataChanged->Add(this, &ShopLegendDeals::OnLegendDealChanged);
  PlayerDataManager::instance().OnTrophiesChanged.Add(
      this, [this](const PlayerDataChangeArgument&) { CheckServerControlVisible(); });
  OnLegendDealChanged();
}

/// Hides the section if the server has disabled it, or if MaxBattleTrophy() is too low for it.
void ShopLegendDeals::CheckServerControlVisible() {
  const auto& general = TitleData::instance().constants().general;
  // Reaching the minimum is enough: if it is 1,000, the section is hidden at 999 and shown at
  // 1,000.
  Object().SetActive(general.sldo && PlayerData::instance().MaxBattleTrophy() >= general.minsldt);
}

void ShopLegendDeals::OnLegendDealChanged() {
  // Comes before the early return, so that visibility is right even when there are no offers.
  CheckServerControlVisible();
  const auto& legendDeal = PlayerData::instance().legend_deal;
  if (!legendDeal) return;
  UpdateRefreshButton();
  // The id chooses the item, not the order in the list. With three items, ids 0 to 2 are shown,
  // and -1 or 3 is skipped. An item whose id is missing keeps its previous content.
  for (const LegendDeal& deal : legendDeal->deals)
    if (deal.id >= 0 && deal.id < std::ssize(items)) items[static_cast<std::size_t>(deal.id)]->SetItem(deal);
}

void ShopLegendDeals::SetItemsRenewing(bool renewing) {
  for (const auto& item : items) item->SetRenewing(renewing);
}

void ShopLegendDeals::OnClickRefreshButton() {
  AppService::Tracking().Event("click_lshop_refresh_btn");
  TryRenewForCoins();
}

void ShopLegendDeals::OnClickedInfoButton() { AppService::CustomerSupport().OpenLegendaryMarket(); }

void ShopLegendDeals::Preview() {
  LoadExampleContent();
  PlayerData& player = PlayerData::instance();
  player.player.max_battle_trophy = 1'000;
  // Summoner is left out, so the example shows towers that the player owns next to one that is
  // new.
  player.normalTowers = {{{VizaType::SolarWind, 1}, 2}, {{VizaType::Combo, 1}, 1}};
  player.legend_deal = {.refreshCount = 1, .nextRefreshTimestamp = TimeHelper::NowTimestamp() + 29'564};
  const VizaType towers[] = {VizaType::SolarWind, VizaType::Summoner, VizaType::Combo};
  for (const GarageLegendDeal& product : TitleData::instance().garage().legendDeals) {
    // The size before the insertion gives ids 0, 1, 2 and so on, which match the items' indices.
    // The three towers repeat: the product with index 3 gets SolarWind again.
    const std::size_t index = player.legend_deal->deals.size();
    player.legend_deal->deals.push_back({.id = static_cast<int>(index),
                                         .towerType = std::string(NameOf(towers[index % 3])),
                                         .amount = product.amount,
                                         .productId = product.productId});
  }
  OnLegendDealChanged();
  // The update above may have hidden the section because of the settings, so it is shown
  // regardless of them.
  Object().SetActive(true);
}

}  // namespace Viza
