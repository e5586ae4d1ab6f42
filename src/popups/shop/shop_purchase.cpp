/*
 * Holds the steps that shop offers share: checking the payment, reporting errors, covering an
 * offer while it is pending and queueing the reward. The cover functions act at once and return a
 * function that undoes this, so the caller has to run it on success and on failure alike. CanPay
 * and ShowPaymentError both rely on GetPaymentError, which keeps the check and its message in
 * step.
 */
#include "popups/shop/shop_purchase.h"

#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "player/backend/failure_text.h"
#include "player/player_data.h"
#include "popups/rewards/reward_queue.h"
#include "texts/failures.h"
#include "texts/shop.h"
#include "widgets/goods/pending_cover.h"

namespace Viza::ShopPurchase {

void ShowPurchaseError(std::string_view reason) {
  AlertPopup::Open(Texts::alertPopupBuyDailyDealFailedTitle(), reason);
}

void ShowRequestError(const std::string& reason) { ShowPurchaseError(FailureText(reason)); }

/// Returns why the player can't pay, or an empty text if they can.
static std::string_view GetPaymentError(PriceType type, int amount) {
  const PlayerData& player = PlayerData::instance();
  switch (type) {
    case PriceType::Free:
      return {};
    case PriceType::Coin:
      return player.Coins() < amount ? Texts::alertPopupFailedWithCoin() : std::string_view();
    case PriceType::Diamond:
      return player.Diamonds() < amount ? Texts::alertPopupFailedWithDiamond() : std::string_view();
    default:
      // Any other price type counts as one that can't be paid here, so CanPay returns false for
      // it.
      return Texts::alertPopupFailedWithUnknown();
  }
}

bool CanPay(PriceType type, int amount) { return GetPaymentError(type, amount).empty(); }
// Call this only after CanPay has returned false. Otherwise the alert opens with an empty reason.
void ShowPaymentError(PriceType type, int amount) { ShowPurchaseError(GetPaymentError(type, amount)); }

void PlayClickSound(PriceType type) {
  PlaySound(type == PriceType::Diamond ? "BuyByDiamond"
            : type == PriceType::Coin  ? "BuyByCoin"
                                       : "BuyByFree");
}

std::function<void()> CoverOffer(PendingCover& cover) {
  cover.SetPending(true);
  // Captures a Ref instead of the reference, because the offer may be destroyed before the
  // returned function runs. The test then skips it.
  return [cover = Ref<PendingCover>(&cover)] {
    if (cover) cover->SetPending(false);
  };
}

std::function<void()> CoverScreen(PendingCover& cover) {
  // The captures are evaluated here, so the cover and the spinner appear right away and not when
  // the returned function is called.
  return [uncover = CoverOffer(cover), hideSpinner = ShowSpinner()] {
    hideSpinner();
    uncover();
  };
}

ShopComponent::OnBought MakePurchaseHandler(Vec2 position) {
  return [position](const AddedResult& added) {
    PlaySound("Purchased");
    QueueRewards({added}, position);
  };
}

}  // namespace Viza::ShopPurchase
