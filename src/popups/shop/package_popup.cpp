/*
 * Shows a package with its rewards and sells it for a currency of the game. SetPackage hands the
 * offer to specialItem, from which OnFrame and the purchase read it back, so the item needs an
 * offer before either runs. A tap is checked in OnPurchaseButtonClicked and sent by BuyExtraDeal,
 * whose callbacks close the popup and then show the rewards or the error.
 */
#include "popups/shop/package_popup.h"

#include <algorithm>

#include "core/content/example_content.h"
#include "core/images/picture_names.h"
#include "core/popups/spinner_popup.h"
#include "core/sound/play_sound.h"
#include "player/backend/shop_component.h"
#include "popups/rewards/reward_list.h"
#include "popups/rewards/reward_queue.h"
#include "popups/shop/shop_purchase.h"
#include "records/deals.h"
#include "rules/rewards/garage.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"
#include "texts/shop.h"
#include "widgets/goods/shop_special_item.h"

namespace Viza {

REGISTER_COMPONENT(PackagePopup);

void PackagePopup::SetPackage(const PackageOffer& offer) {
  const bool isExtraDeal = offer.type == ShopSpecialItemType::ExtraDeal;
  titleLabel->text = isExtraDeal ? Texts::specialDeal() : offer.title;
  specialItem->SetItemAsHeader(offer, isExtraDeal);
  ShowScaledRewards(offer);
  priceLabel->text = offer.Price();
  // An offer for real money is only displayed: it has no currency icon, its button is disabled and
  // the label says that it isn't for sale.
  priceIcon->Object().SetActive(!offer.IsForRealMoney());
  if (!offer.IsForRealMoney()) priceIcon->sprite = PictureNames::InFolder("currency", offer.priceType);
  purchaseButton->interactable = !offer.IsForRealMoney();
  notForSaleLabel->Object().SetActive(offer.IsForRealMoney());
  // The popup can be reused, so a pending state from an earlier package has to end here.
  SetPending(false);
}

/// Shows the rewards, scaled to the space below the text and the ribbon with the package's value.
void PackagePopup::ShowScaledRewards(const PackageOffer& offer) {
  constexpr std::size_t kMaxColumns = 4;
  constexpr Vec2 kCellSize{236, 282};
  constexpr float kMaxScale = 1.4f;
  ShowRewards(*rewardList, offer.rewards);
  // Counting at least one reward keeps the divisions below from dividing by zero when the list is
  // empty.
  const std::size_t count = std::max<std::size_t>(offer.rewards.size(), 1),
                    rows = (count + kMaxColumns - 1) / kMaxColumns;
  const Vec2 space{910, offer.valuable > 0 ? 310.0f : 400.0f},
      needed = kCellSize * Vec2{static_cast<float>(std::min(count, kMaxColumns)), static_cast<float>(rows)};
  // The tightest limit wins. Six rewards take 4 columns and 2 rows, 944 x 564; in a space of 910 x
  // 310 the height decides, with a scale of about 0.55. A single reward in 910 x 400 would allow
  // 1.42 and is capped at 1.4.
  const float size = std::min({kMaxScale, space.x / needed.x, space.y / needed.y});
  rewardList->scale = {size, size};
}

/// Disables the purchase when the offer has ended. Closes the popup ten minutes later.
void PackagePopup::OnFrame() {
  constexpr int kCloseDelaySeconds = 600;
  if (!m_updateTimer.TryTick()) return;
  // Negative while the offer is running. The button is disabled from 0 on, and the popup closes
  // from 601 on.
  const int secondsSinceExpiry = TimeHelper::NowTimestamp() - specialItem->Offer().expiredAt;
  if (secondsSinceExpiry >= 0) purchaseButton->interactable = false;
  if (secondsSinceExpiry > kCloseDelaySeconds) Close();
}

// ---- The purchase, and the previews

void PackagePopup::OnPurchaseButtonClicked() {
  const PackageOffer& offer = specialItem->Offer();
  // Ignores taps while a purchase is pending, so that the same package isn't requested twice.
  if (pendingObject->IsSelfActive()) return;
  if (!ShopPurchase::CanPay(offer.priceType, offer.priceAmount))
    return ShopPurchase::ShowPaymentError(offer.priceType, offer.priceAmount);
  BuyExtraDeal(offer);
}

/// Buys the package. Closes the popup before the rewards are shown.
void PackagePopup::BuyExtraDeal(const PackageOffer& offer) {
  constexpr int kExtraDealsId = 2;
  SetPending(true);
  // ShowSpinner is called as the lambda is created, so the spinner appears before the request is
  // sent. Both callbacks call finish first; the reference covers a popup that is already gone by
  // then.
  const auto finish = [self = Ref<PackagePopup>(this), hideSpinner = ShowSpinner()] {
    hideSpinner();
    if (self) self->Close();
  };
  // Captured by value, because the popup has been closed by the time the rewards start from this
  // position.
  const Vec2 from = priceIcon->Object().WorldPosition();
  ShopComponent::BuyExtraDeal(
      kExtraDealsId, offer.shopId, {offer.priceType, offer.priceAmount}, from,
      [=](const std::vector<AddedResult>& results) {
        finish();
        PlaySound("Purchased");
        QueueRewards(results, from);
      },
      [=](const std::string& reason) {
        finish();
        ShopPurchase::ShowRequestError(reason);
      });
}

void PackagePopup::Preview() {
  specialItem->Preview();
  // Passes a copy, because SetPackage hands its argument back to the same item that the offer is
  // read from.
  SetPackage(PackageOffer(specialItem->Offer()));
}
void PackagePopup::PreviewChest() {
  LoadExampleContent();
  // The offer ends in 137,000 seconds, about 38 hours, so the button isn't disabled by expiry
  // during the preview.
  SetPackage(OfferOf(ExtraDeal{.extraId = "legend",
                               .chestId = "kingsDeath",
                               .priceType = PriceType::Diamond,
                               .priceAmount = 1'500,
                               .expiredAt = TimeHelper::NowTimestamp() + 137'000}));
}
void PackagePopup::PreviewSeason() {
  LoadExampleContent();
  SetPackage(OfferOf(GarageSeasonPackage{.valuable = 4,
                                         .productId = "dm.limited.pack100000",
                                         .towers = {{VizaType::Laser, 20}, {VizaType::SolarWind, 2, 1}},
                                         .coin = 1'200'000}));
}

}  // namespace Viza
