/*
 * Handles a click on a shop item, from the first checks to the server's reply. Daily deals and
 * permanent chests take separate paths. Free currency, and a free chest at a certain point of the
 * guidance, are requested at once. Other goods go through a popup, and its confirmation checks
 * that the offer is still the one shown and that the player can pay. The requests are given
 * `pendingCover`, whose state OnClick reads to ignore clicks during a purchase.
 */
#include "core/popups/toast_message.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "engine/json.h"
#include "lobby/shop/shop_item.h"
#include "player/backend/shop_component.h"
#include "player/guidance/guidance.h"
#include "player/player_data.h"
#include "popups/progression/chest_info_popup.h"
#include "popups/rewards/reward_queue.h"
#include "popups/shop/shop_deal_popup.h"
#include "popups/shop/shop_purchase.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_type_helper.h"
#include "texts/shop.h"
#include "texts/text_formats.h"
#include "widgets/goods/pending_cover.h"

namespace Viza {

bool ShopItem::CheckPrice() const {
  // The price comes from SetPrice, so an amount that wasn't positive is checked here as free.
  const bool canPay = ShopPurchase::CanPay(priceType, priceAmount);
  if (!canPay) ShopPurchase::ShowPaymentError(priceType, priceAmount);
  return canPay;
}

void ShopItem::OnClick() {
  // Tested first, so an item that is both locked and collected shows the message about trophies.
  if (isLocked) {
    const int trophies = TrophyRule::GetBaseTrophy(tierLimit);
    return ToastMessage::instance()->ShowMessageWithSound(
        Format(Texts::toastUnlockAtTrophy(), Texts::GetCommonInt(trophies)));
  }
  if (Pending() || renewingCover->IsPending()) return;
  if (isCollected) return ToastMessage::instance()->ShowMessage(Texts::toastPurchasedDailyDeal());
  reward ? OnDailyDealClicked() : OpenQuoriChestInfo();
}

// ---- Daily deals

void ShopItem::OnDailyDealClicked() {
  // Chests are sorted out before the test for a free price, so a free chest takes the chest path.
  // A free tower passes both tests and gets the popup.
  if (reward->type == RewardType::Chest) return OpenChestInfoOrBuy();
  if (priceType == PriceType::Free && RewardTypeHelper::IsCurrencyType(reward->type))
    return ClaimFreeCurrency();
  OpenDealPopup();
}

/// Returns whether the daily deals are still those from this time.
static bool AreDealsUnchangedSince(int updatedAt) {
  const auto& deals = PlayerData::instance().dailyDeal;
  // If there are no deals at all, the answer is false, and the purchase stops as it does after a
  // renewal.
  return deals && deals->updatedAt == updatedAt;
}

static void ShowOfferChangedError() {
  ShopPurchase::ShowPurchaseError(Texts::alertPopupBuyDailyDealFailedWithRefresh());
}

void ShopItem::ClaimFreeCurrency() {
  PlaySound("BuyByFree");
  const Vec2 from = Object().WorldPosition();
  // The position is copied into the callback, because the reply comes after this method has
  // returned.
  ShopComponent::BuyDailyDeal(
      id, {priceType, priceAmount}, from, [from](const AddedResult& added) { QueueRewards({added}, from); },
      ShopPurchase::ShowRequestError, ShopPurchase::CoverOffer(*pendingCover));
}

void ShopItem::OpenDealPopup() {
  // Remembers which set of deals the popup shows. If it opened with deals updated at 100 and they
  // are renewed at 160 before the player confirms, the times differ, and the error is shown
  // instead of buying a deal that the player hasn't seen.
  const int updatedAt = PlayerData::instance().dailyDeal->updatedAt;
  Spotlight::sceneCommand()->OpenPopup<ShopDealPopup>([&](ShopDealPopup& popup) {
    popup.SetTitle(title->text.GetDisplayedText());
    popup.SetContent(*reward, [this, updatedAt, &popup] {
      if (!AreDealsUnchangedSince(updatedAt)) return ShowOfferChangedError();
      if (CheckPrice()) BuyDeal(popup);
    });
  });
}

/// Buys the deal. The popup shows the bought cards itself if it is still open.
void ShopItem::BuyDeal(ShopDealPopup& popup) {
  ShopPurchase::PlayClickSound(priceType);
  popup.SetPending(true);
  const Vec2 from = Object().WorldPosition();
  // A reference alone doesn't prove that the same popup is still shown. It must also be open and
  // have the same ComponentID as at the time of the purchase. Otherwise the result could appear in
  // a popup opened later for something else.
  const auto findOpenPopup = [openedPopup = Ref<ShopDealPopup>(&popup), number = popup.ComponentID] {
    const bool isOpen = openedPopup && openedPopup->IsOpen() && openedPopup->ComponentID == number;
    return isOpen ? openedPopup.Get() : nullptr;
  };
  ShopComponent::BuyDailyDeal(
      id, {priceType, priceAmount}, from,
      [findOpenPopup, from](AddedResult added) {
        PlaySound("Purchased");
        // The open popup shows the towers, so they are taken out of this callback's own copy and
        // only the rest is queued. If the popup has been closed, the whole result goes to the
        // queue and no reward goes unseen.
        if (ShopDealPopup* openPopup = findOpenPopup()) {
          openPopup->SetContentResult(added);
          added.towers.clear();
        }
        QueueRewards({added}, from);
      },
      [self = Ref<ShopItem>(this), findOpenPopup](const std::string& reason) {
        if (ShopDealPopup* openPopup = findOpenPopup()) {
          openPopup->SetPending(false);
          // The deal may have been bought although the call failed, for example if only the reply was lost.
          if (self && self->isCollected) openPopup->Close();
        }
        ShopPurchase::ShowRequestError(reason);
      },
      ShopPurchase::CoverOffer(*pendingCover));
}

void ShopItem::OpenChestInfoOrBuy() {
  // Skips the information popup, and with it the checks in `buy` below, because a free chest needs
  // no payment.
  if (GuidanceHelper::ImmediatelyGetDailyDeal() && priceType == PriceType::Free) return BuyDailyDealChest();
  const int updatedAt = PlayerData::instance().dailyDeal->updatedAt;
  Spotlight::sceneCommand()->OpenPopup<ChestInfoPopup>([this, updatedAt](ChestInfoPopup& popup) {
    const auto buy = [self = Ref<ShopItem>(this), updatedAt] {
      if (!self) return;
      if (!AreDealsUnchangedSince(updatedAt)) return ShowOfferChangedError();
      if (!self->CheckPrice()) return;
      // An item that was never linked has an empty function, and calling that would throw, so it
      // is tested first. The sound comes after all the checks, so a refused purchase doesn't play
      // it.
      if (self->IsOthersPending && self->IsOthersPending()) return;
      ShopPurchase::PlayClickSound(self->priceType);
      self->BuyDailyDealChest();
    };
    popup.SetPopupAsDailyDeal(reward->name, reward->chest, priceType, priceAmount, true, buy, {});
  });
}

void ShopItem::BuyDailyDealChest() {
  const Vec2 from = Object().WorldPosition();
  ShopComponent::BuyDailyDeal(id, {priceType, priceAmount}, from, ShopPurchase::MakePurchaseHandler(from),
                              ShopPurchase::ShowRequestError, ShopPurchase::CoverScreen(*pendingCover));
}

// ---- Permanent chests

/// Returns whether the shop still has the chest that the popup showed, at the same price.
bool ShopItem::IsStillOffered(const QuoriChest& shownOffer) const {
  const QuoriChest* offer = FindCurrentOffer();
  // Comparing the JSON texts compares whatever fields they contain, so a change of the chest's
  // name or rarity stops the purchase just as a new price does.
  return offer && WriteJson(*offer) == WriteJson(shownOffer);
}

const QuoriChest* ShopItem::FindCurrentOffer() const {
  const auto& offers = PlayerData::instance().quoriChests;
  // The cast lets one comparison reject both kinds of bad index. With three offers, 2 gives the
  // last one and 3 gives null. The initial -1 turns into the largest std::size_t and gives null as
  // well.
  return static_cast<std::size_t>(id) < offers.size() ? &offers[static_cast<std::size_t>(id)] : nullptr;
}

void ShopItem::OpenQuoriChestInfo() {
  const QuoriChest* offer = FindCurrentOffer();
  if (!offer) return;
  Spotlight::sceneCommand()->OpenPopup<ChestInfoPopup>([this, offer](ChestInfoPopup& popup) {
    // Copies the offer, because the pointer leads into the player's data and may dangle once the
    // list of offers changes.
    const auto buy = [self = Ref<ShopItem>(this), shownOffer = *offer](int) {
      if (!self) return;
      if (!self->IsStillOffered(shownOffer)) return ShowOfferChangedError();
      if (!self->CheckPrice()) return;
      if (self->IsOthersPending && self->IsOthersPending()) return;
      ShopPurchase::PlayClickSound(self->priceType);
      self->BuyQuoriChest(shownOffer);
    };
    popup.SetPopupAsQuoriChest(*offer, buy, {});
  });
}

void ShopItem::BuyQuoriChest(const QuoriChest& shownOffer) {
  const Vec2 from = Object().WorldPosition();
  // Sends the price that the popup showed, taken from the copied offer and not from the item's
  // fields.
  ShopComponent::BuyQuoriChest(id, {shownOffer.price, shownOffer.priceAmount}, from,
                               ShopPurchase::MakePurchaseHandler(from), ShopPurchase::ShowRequestError,
                               ShopPurchase::CoverScreen(*pendingCover));
}

}  // namespace Viza
