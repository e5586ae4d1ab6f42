/*
 * Shows the free diamond deal and lets the player claim it after an advertisement. SetItem redraws
 * everything when the deal changes, while BindDynamic is called repeatedly to compare the deal's
 * times with the clock. Both read the deal from PlayerData each time, so the item holds no copy
 * that could become outdated.
 */
#include "lobby/shop/shop_ad_item.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/platform/watch_advertisement.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "player/backend/shop_component.h"
#include "player/player_data.h"
#include "popups/shop/shop_purchase.h"
#include "rules/constants/placements.h"
#include "texts/shop.h"
#include "texts/text_formats.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(ShopAdItem);

/// Returns the deal with free diamonds. Null if it isn't loaded yet, or if the player has already claimed all
/// of today's free diamonds.
static const PlayerData_FreeDiamondDeal* GetFreeDiamondDeal() {
  const auto& deal = PlayerData::instance().freeDiamondDeal;
  // Equal times mark a deal that is used up: it would become active only at the moment the next
  // one replaces it.
  return deal && deal->nextTimestamp != deal->activeAt ? &*deal : nullptr;
}

void ShopAdItem::SetItem() {
  const PlayerData_FreeDiamondDeal* deal = GetFreeDiamondDeal();
  Object().SetActive(deal);
  if (deal) diamondAmount->text = Texts::GetCommonInt(deal->amount, true);
  BindDynamic();
}

// Must also run without a deal to show, so that the button is disabled, the badge is cleared and
// the next deal is still requested.
void ShopAdItem::BindDynamic() {
  RequestNextDealIfDue();
  const PlayerData_FreeDiamondDeal* deal = GetFreeDiamondDeal();
  const bool isReady = deal && deal->activeAt <= TimeHelper::NowTimestamp();
  button->interactable = isReady;
  disabledObject->SetActive(!isReady);
  if (deal && !isReady) freeInValue->text = TimeHelper::GetRemainingText(deal->activeAt);
  AppService::UINotification().Publish(NotificationType::ShopDailyRefresh, 0, isReady);
}

/// Requests the next deal when the current one has ended.
void ShopAdItem::RequestNextDealIfDue() {
  // Reads PlayerData directly, because GetFreeDiamondDeal returns null for a claimed deal, whose
  // end must be noticed too.
  const auto& deal = PlayerData::instance().freeDiamondDeal;
  if (m_isRequesting || !deal || !m_renewalTimer.TryTick(deal->nextTimestamp)) return;
  m_isRequesting = true;
  // Accepts any arguments, so one callback serves both success and failure. Either way a later
  // tick may request again.
  const auto end = [self = Ref<ShopAdItem>(this)](const auto&...) {
    if (self) self->m_isRequesting = false;
  };
  ShopComponent::CheckFreeDiamondDeal(end, end);
}

void ShopAdItem::OnClickAdButton() {
  WatchAdvertisement(Constants::FreeDiamondDealKey, AdvertisementEventNames::Of("ad_fdd"),
                     [show = ShopPurchase::MakePurchaseHandler(button->Object().WorldPosition())] {
                       // Looks the deal up again, since it may have changed or gone while the
                       // advertisement ran. Without a deal, nothing is claimed.
                       if (const PlayerData_FreeDiamondDeal* deal = GetFreeDiamondDeal())
                         ShopComponent::EarnFreeDiamondDeal(deal->updatedAt, show,
                                                            ShopPurchase::ShowRequestError, ShowSpinner());
                     });
}

void ShopAdItem::OnClickDisabledButton() {
  if (const PlayerData_FreeDiamondDeal* deal = GetFreeDiamondDeal())
    ToastMessage::instance()->ShowMessage(
        Format("{0} {1}", Texts::shopDailyDealFreeIn(), TimeHelper::GetRemainingText(deal->activeAt)));
}

}  // namespace Viza
