#include "lobby/shop/shop_legend_deals.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/content/example_content.h"
#include "core/kits/customer_support_manager.h"
#include "core/kits/tracking_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "lobby/shop/shop_legend_deals_item.h"
#include "player/backend/shop_component.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "rules/title_data.h"
#include "texts/texts.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(ShopLegendDeals);

/// What each renewal of a day costs.
static const std::vector<int>& Costs() { return TitleData::instance().garage().misc.coinForRefreshDailyDeal; }

void ShopLegendDeals::Init() {
  PlayerData::instance().LegendDealChanged.Add(this, &ShopLegendDeals::OnLegendDealChanged);
  playerDataChanged->Add(this, &ShopLegendDeals::OnLegendDealChanged);
  PlayerDataManager::instance().OnTrophiesChanged.Add(
      this, [this](const PlayerDataChangeArgument&) { CheckServerControlVisible(); });
  OnLegendDealChanged();
}

/// Only for players who have come so far.
void ShopLegendDeals::CheckServerControlVisible() {
  const auto& general = TitleData::instance().constants().general;
  Object().SetActive(general.sldo && PlayerData::instance().MaxBattleTrophy() >= general.minsldt);
}

int ShopLegendDeals::RefreshCost() const {
  const auto count = static_cast<std::size_t>(PlayerData::instance().legend_deal->refreshCount);
  return Costs().empty() ? 0 : Costs()[std::min(count, Costs().size() - 1)];
}

void ShopLegendDeals::OnLegendDealChanged() {
  CheckServerControlVisible();
  const PlayerData& player = PlayerData::instance();
  if (!player.legend_deal) return;
  const int count = player.legend_deal->refreshCount, most = static_cast<int>(Costs().size()),
            cost = RefreshCost();
  timeLeftText->text = TimeHelper::GetRemainingText(player.legend_deal->nextRefreshTimestamp);
  renewText->text = Format("{0}<size=30> ({1}/{2})", Texts::shopDailyDealRefreshFormat(), count, most);
  renewCostText->text = cost == 0 ? Texts::shopDailyDealRefreshFree() : ToText(cost, "N0");
  coinIconObject->SetActive(cost > 0);
  renewButton->interactable = !m_isRenewPending && count < most;
  for (const LegendDeal& deal : player.legend_deal->deals)
    if (deal.id >= 0 && deal.id < std::ssize(items)) items[static_cast<std::size_t>(deal.id)]->SetItem(deal);
}

// ---- The offers' time

void ShopLegendDeals::OnFrame() {
  const auto& deal = PlayerData::instance().legend_deal;
  if (!m_isVisible || !deal || !m_second.HasBegun()) return;
  const int next = deal->nextRefreshTimestamp;
  timeLeftText->text = TimeHelper::GetRemainingText(next);
  if (!m_isRenewPending && (next <= TimeHelper::NowTimestamp() || next != m_checkedRefreshTime)) CheckDeals();
}

void ShopLegendDeals::CheckDeals() {
  m_checkedRefreshTime = PlayerData::instance().legend_deal->nextRefreshTimestamp;
  SetRenewPending(true);
  const Ref<ShopLegendDeals> self = this;
  ShopComponent::CheckLegendDeal(
      [self](bool) {
        if (!self) return;
        self->m_checkedRefreshTime = PlayerData::instance().legend_deal->nextRefreshTimestamp;
        self->SetRenewPending(false);
      },
      [self] {
        if (self) self->SetRenewPending(false);
      });
}

void ShopLegendDeals::SetRenewPending(bool pending) {
  m_isRenewPending = pending;
  renewButtonLoading->SetActive(pending);
  for (const auto& item : items) item->SetRenewing(pending);
  OnLegendDealChanged();
}

// ---- Others at once, for coins

void ShopLegendDeals::OnClickRefreshButton() {
  AppService::Tracking().Event("click_lshop_refresh_btn");
  if (!PlayerData::instance().legend_deal) return;
  const int cost = RefreshCost();
  if (PlayerData::instance().Coins() < cost)
    return AlertPopup::Open(Texts::alertPopupRefreshDailyDealFailedTitle(),
                            Texts::alertPopupFailedWithCoin());
  SetRenewPending(true);
  const Ref<ShopLegendDeals> self = this;
  ShopComponent::RenewLegendDeal(
      [self, cost, from = renewButton->Object().WorldPosition()](bool) {
        PlayerCache::UpdateCoins(-cost, from, false, false, FlyingType::Default);
        if (self) self->SetRenewPending(false);
        ToastMessage::instance()->ShowMessage(Texts::legendMarketRefreshed());
      },
      [self] {
        if (self) self->SetRenewPending(false);
        AlertPopup::Open(Texts::alertPopupRefreshDailyDealFailedTitle(),
                         Texts::alertPopupFailedWithUnknown());
      },
      ShowSpinner());
}

void ShopLegendDeals::OnClickedInfoButton() { AppService::CustomerSupport().OpenLegendaryMarket(); }

void ShopLegendDeals::Preview() {
  LoadExampleContent();
  PlayerData& player = PlayerData::instance();
  player.player.max_battle_trophy = 1'000;
  player.normalTowers = {{{VizaType::SolarWind, 1}, 2}, {{VizaType::Combo, 1}, 1}};
  player.legend_deal = {.refreshCount = 1, .nextRefreshTimestamp = TimeHelper::NowTimestamp() + 29'564};
  const VizaType towers[] = {VizaType::SolarWind, VizaType::Summoner, VizaType::Combo};
  for (const GarageLegendDeal& product : TitleData::instance().garage().legendDeals) {
    const std::size_t place = player.legend_deal->deals.size();
    player.legend_deal->deals.push_back({.id = static_cast<int>(place),
                                         .towerType = std::string(NameOf(towers[place % 3])),
                                         .amount = product.amount,
                                         .productId = product.productId});
  }
  OnLegendDealChanged();
  Object().SetActive(true);
}

}  // namespace Viza
