/*
 * Sells one pack of coins, for diamonds or, on the first item, for an advertisement. SetItem
 * stores the offer and BindPriceState chooses the kind of price, which OnClick then follows. A
 * diamond purchase goes through AskToBuy and Buy, and an advertisement goes straight to
 * BuyAdCoins. The cover and popupOpened keep a second purchase from starting while one is under
 * way.
 */
#include "lobby/shop/shop_coin_item.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/platform/watch_advertisement.h"
#include "core/popups/toast_message.h"
#include "core/popups/use_dia_popup.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "player/backend/cloud_script_error.h"
#include "player/backend/failure_text.h"
#include "player/backend/in_app_ad_component.h"
#include "player/backend/shop_component.h"
#include "player/player_data.h"
#include "popups/shop/shop_purchase.h"
#include "texts/failures.h"
#include "texts/shop.h"
#include "widgets/goods/pending_cover.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ShopCoinItem);

// Can be called again at any time with a new offer, even while the confirmation popup is open. The
// index must be stored before BindPriceState, which depends on it.
void ShopCoinItem::SetItem(int newIndex, int diamonds, int newCoins) {
  index = newIndex;
  priceDiamonds = diamonds;
  coins = newCoins;
  redBadge->SetActive(index == 0);
  coinAmount->text = ToText(coins);
  title->text = Texts::GetCoinItemName(coins);
  price->text = ToText(priceDiamonds);
  icon->sprite = UIPools::GetImageSprite(Format("shop_coin_{0}", index + 1));
  BindPriceState();
}

void ShopCoinItem::BindPriceState() {
  advertisement = index == 0 && PlayerData::instance().inAppAd.AvailableCoinAdvertisement();
  priceDiamondObject->SetActive(!advertisement);
  priceAdvertisementObject->SetActive(advertisement);
  // Only the first item publishes. The others would overwrite the shared badge with false.
  if (index == 0) AppService::UINotification().Publish(NotificationType::AdCoinAvailable, 0, advertisement);
}

void ShopCoinItem::OnClick() {
  if (cover->IsPending() || popupOpened) return;
  // Comes before the check of the diamonds, because an advertisement needs none.
  if (advertisement) return BuyAdCoins();
  if (!ShopPurchase::CanPay(PriceType::Diamond, priceDiamonds))
    return ShopPurchase::ShowPaymentError(PriceType::Diamond, priceDiamonds);
  AskToBuy();
}

void ShopCoinItem::AskToBuy() {
  Spotlight::sceneCommand()->OpenPopup<UseDiaPopup>([this](UseDiaPopup& popup) {
    popupOpened = true;
    popup.SetPopup(Texts::shopTitleCoins(), Texts::shopAskBuyCoinsFormat(), ToText(priceDiamonds),
                   ToText(coins), priceDiamonds);
    // Keeps the offer as the popup showed it. If it showed 100 diamonds for 5,000 coins and
    // SetItem has since stored 120 for 5,000, the pairs differ and the player gets an error
    // instead of paying an unseen price.
    popup.onYes.Add(this, [this, shownOffer = std::pair(priceDiamonds, coins)] {
      // New title data may have changed the offer.
      const bool isOffered = shownOffer == std::pair(priceDiamonds, coins);
      isOffered ? Buy(priceDiamonds) : ShopPurchase::ShowPurchaseError(Texts::hasChangedText());
    });
    popup.onClose.Add(this, [this] { popupOpened = false; });
  });
}

void ShopCoinItem::Buy(int diamonds) {
  PlaySound("BuyByDiamond");
  // Both callbacks hold a copy of uncover, so the cover comes off whether the purchase succeeds or
  // fails.
  const auto uncover = ShopPurchase::CoverOffer(*cover);
  ShopComponent::BuyCoins(
      diamonds, Object().WorldPosition(),
      [uncover,
       show = ShopPurchase::MakePurchaseHandler(icon->Object().WorldPosition())](const AddedResult& added) {
        uncover();
        show(added);
      },
      [uncover](const std::string& reason) {
        uncover();
        ShopPurchase::ShowRequestError(reason);
      });
}

void ShopCoinItem::BuyAdCoins() {
  const AdvertisementEventNames events{"ad_coin_start", "ad_coin_completed", "ad_coin_fail",
                                       "ad_coin_Closed"};
  const Ref<ShopCoinItem> self = this;
  WatchAdvertisement("AdCoin", events, [self] {
    if (!self) return;
    self->cover->SetPending(true);
    // Shared by both outcomes. The price is updated before the cover is lifted, so the next click
    // already follows the new kind of price.
    const auto finish = [self] {
      if (!self) return;
      self->BindPriceState();
      self->cover->SetPending(false);
    };
    self->StartRoutine(InAppAdComponent::BuyAdCoins(
        self->index,
        [finish, show = ShopPurchase::MakePurchaseHandler(self->icon->Object().WorldPosition())](
            const AddedResult& added) {
          show(added);
          finish();
        },
        [finish](const CloudScriptError& error) {
          ToastMessage::instance()->ShowMessage(FailureText(error.Reason));
          finish();
        }));
  });
}

}  // namespace Viza
