/*
 * Ties an item purchase to the lifetime of the daily deals. SetContent notes the updatedAt of the
 * current deals, OnFrame watches the time left until the refresh, and OnDailyDealChanged closes
 * the popup once the noted value no longer matches. SetContentResult sets m_isCollected, which
 * switches both checks off, so a reward that has been bought stays on view.
 */
#include "popups/shop/shop_deal_popup.h"

#include "core/content/example_content.h"
#include "core/popups/alert_popup.h"
#include "player/player_data.h"
#include "rules/rewards/reward_records.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "texts/shop.h"

namespace Viza {

REGISTER_COMPONENT(ShopDealPopup);

// Returns a default record if the player has no deals yet, so that callers can read its fields
// without a check.
static PlayerData_DailyDeal CurrentDeals() {
  return PlayerData::instance().dailyDeal.value_or(PlayerData_DailyDeal{});
}

void ShopDealPopup::OnCreated() {
  ItemPurchasePopup::OnCreated();
  PlayerData::instance().DailyDealChanged.Add(this, &ShopDealPopup::OnDailyDealChanged);
}

void ShopDealPopup::SetContent(const CommonReward& deal, Action onYes) {
  // The popup can be filled again after a purchase. If the flag stayed set, the new deal would
  // neither be disabled nor closed in time.
  m_isCollected = false;
  m_dealsUpdatedAt = CurrentDeals().updatedAt;
  ItemPurchasePopup::SetContent({deal.type, deal.amount, deal.vizaType, deal.price, deal.priceAmount},
                                std::move(onYes));
}

void ShopDealPopup::SetContentResult(const AddedResult& added) {
  m_isCollected = true;
  ItemPurchasePopup::SetContentResult(added);
}

/// Disables the purchase shortly before the deals change.
void ShopDealPopup::OnFrame() {
  constexpr int kDisabledSecondsBeforeRefresh = 10;
  if (m_isCollected || !m_updateTimer.TryTick()) return;
  // If the refresh is at 5000, the purchase is disabled from 4990 on. DisablePurchase may run
  // again on later ticks, which changes nothing.
  if (CurrentDeals().nextRefreshTimestamp - TimeHelper::NowTimestamp() <= kDisabledSecondsBeforeRefresh)
    DisablePurchase();
}

void ShopDealPopup::OnDailyDealChanged() {
  // A change that keeps updatedAt leaves the offered deal valid, so the popup stays open.
  if (!IsOpen() || m_isCollected || CurrentDeals().updatedAt == m_dealsUpdatedAt) return;
  Close();
  AlertPopup::Open(Texts::alertPopupBuyDailyDealFailedTitle(),
                   Texts::alertPopupBuyDailyDealFailedWithRefresh());
}

void ShopDealPopup::Preview() {
  LoadExampleContent();
  PlayerData::instance().normalTowers = {{{VizaType::Soul, 3}, 12}};
  // The refresh lies 1,000 seconds ahead, or else OnFrame would disable the button in the preview.
  PlayerData::instance().dailyDeal = {.nextRefreshTimestamp = TimeHelper::NowTimestamp() + 1000};
  SetTitle(Texts::GetVizaInfo(VizaType::Soul).fullName);
  SetContent({.type = RewardType::Viza, .vizaType = VizaType::Soul, .amount = 8, .priceAmount = 800}, {});
}
void ShopDealPopup::PreviewNew() {
  Preview();
  SetContent({.type = RewardType::Viza, .vizaType = VizaType::Joker, .amount = 1, .priceAmount = 35'000}, {});
}
void ShopDealPopup::PreviewFree() {
  Preview();
  SetTitle(Texts::shopBunchOfCoins());
  SetContent({.type = RewardType::Coin, .price = PriceType::Free, .amount = 25'000}, {});
}
void ShopDealPopup::PreviewCollected() {
  Preview();
  SetContentResult({.towers = {{VizaType::Soul, 8}}});
}

}  // namespace Viza
