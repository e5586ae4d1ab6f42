#include "popups/shop/package_popup.h"

#include "core/images/picture_names.h"
#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/sound/play_sound.h"
#include "player/backend/shop_component.h"
#include "popups/rewards/earn_reward.h"
#include "popups/rewards/reward_list.h"
#include "popups/shop/shop_purchase.h"
#include "rules/rewards/chest_type_helper.h"
#include "texts/texts.h"
#include "widgets/goods/shop_special_item.h"

namespace Viza {

REGISTER_COMPONENT(PackagePopup);

void PackagePopup::SetPackage(const PackageOffer& offer) {
  titleLabel->text = offer.type == ShopSpecialItemType::ExtraDeal ? Texts::specialDeal() : offer.title;
  specialItem->SetItemAsHeader(offer);
  ShowRewards(*things, offer.rewards);
  priceLabel->text = offer.Price();
  priceIcon->Object().SetActive(!offer.IsForMoney());
  if (!offer.IsForMoney()) priceIcon->sprite = PictureNames::Named("currency", offer.priceType);
  SetPending(false);
}

/// Whoever left it open some time ago comes back to the lobby.
void PackagePopup::OnFrame() {
  constexpr int kSeconds = 600;
  if (m_second.HasBegun() && specialItem->Offer().expiredAt < TimeHelper::NowTimestamp() - kSeconds) Close();
}

void PackagePopup::SetPending(bool isPending) {
  pendingObject->SetActive(isPending);
  priceObject->SetActive(!isPending);
}

// ---- The purchase

void PackagePopup::OnPurchaseButtonClicked() {
  const PackageOffer& offer = specialItem->Offer();
  if (offer.IsForMoney()) return AlertPopup::Open(offer.title, Texts::supportRefund());
  if (pendingObject->OwnActive()) return;
  if (ShopPurchase::CanPay(offer.priceType, offer.priceAmount)) BuyExtraDeal(offer);
}

/// The chests take the popup's place, and what is in them flies from there.
void PackagePopup::BuyExtraDeal(const PackageOffer& offer) {
  constexpr int kExtraDeals = 2;
  SetPending(true);
  const auto finish = [self = Ref<PackagePopup>(this), stopWaiting = ShowSpinner()] {
    stopWaiting();
    if (self) self->Close();
  };
  const Vec2 from = priceIcon->Object().WorldPosition();
  const ChestType chest = ChestTypeHelper::GetChestType(offer.shopId);
  ShopComponent::BuyExtraDeal(
      kExtraDeals, offer.shopId, from,
      [=](const std::vector<AddedResult>& results) {
        finish();
        PlaySound("Purchased");
        for (const AddedResult& added : results)
          EarnReward(RewardType::Chest, added, {}, {.place = from, .chest = chest});
      },
      [=] {
        finish();
        ShopPurchase::Refuse(Texts::alertPopupFailedWithUnknown());
      });
}

void PackagePopup::Preview() {
  specialItem->Preview();
  SetPackage(PackageOffer(specialItem->Offer()));
}

}  // namespace Viza
