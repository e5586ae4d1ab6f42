/*
 * Shows an advertisement product with its purchase count, and requests it from the backend once
 * the advertisement has been watched. The count and the availability come from a purchase record
 * in the player data, looked up by the product's id. A tap leads from OnBuyClicked to Purchase,
 * and a successful purchase calls Bind again to redraw the view from that record.
 */
#include "popups/shop/advertisement_product_view.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/platform/watch_advertisement.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/ui/button.h"
#include "player/backend/cloud_script_error.h"
#include "player/backend/failure_text.h"
#include "player/backend/in_app_ad_component.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "popups/rewards/reward_queue.h"
#include "rules/rewards/advertisement_rewards.h"
#include "rules/rewards/reward_type.h"
#include "texts/shop.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(AdvertisementProductView);

static AdProductPurchaseInfo& PurchaseInfoOf(const AdvertisementProduct& product) {
  return PlayerData::instance().inAppAd.GetAdProductPurchaseInfo(product.Id);
}

bool AdvertisementProductView::IsAvailable() const { return PurchaseInfoOf(m_product).Available(m_product); }

void AdvertisementProductView::Bind(const AdvertisementProduct& product) {
  constexpr Colour kDiamondColour{0.67f, 1, 1, 1};
  // IsAvailable reads m_product, so it has to be set before the checks below. After a purchase the
  // argument is m_product itself, and this is a self-assignment.
  m_product = product;
  AdProductPurchaseInfo& info = PurchaseInfoOf(product);
  // Comes before the count and the availability are read, so that both reflect the reset.
  info.ResetCount();
  icon->sprite = RewardDisplay::PictureName(GetRewardType(product.Type));
  titleLabel->text = Texts::GetAdProductTitle(product.Type);
  amountLabel->text = ToText(product.Amount, "N0");
  amountLabel->colour = GetRewardType(product.Type) == RewardType::Diamond ? kDiamondColour : kWhite;
  // The count is capped for display: 7 purchases with a limit of 5 show "(5/5)".
  boughtPerLimitLabel->text =
      Format("({0}/{1})", std::clamp(info.Count, 0, product.LimitCount), product.LimitCount);
  priceObject->SetActive(IsAvailable());
  soldoutObj->SetActive(!IsAvailable());
  Object().Get<Button>()->interactable = IsAvailable();
}

void AdvertisementProductView::OnBuyClicked() {
  if (!IsAvailable()) return;
  WatchAdvertisement(
      Format("AdStore_{0:N0}", m_product.Id),
      {"ad_store_start", "ad_store_completed", "ad_store_fail", "ad_store_Closed", {{"id", m_product.Id}}},
      [self = Ref<AdvertisementProductView>(this)] {
        // The view may have been destroyed while the advertisement was running.
        if (self) self->Purchase();
      });
}

void AdvertisementProductView::Purchase() {
  const Ref<AdvertisementProductView> self = this;
  const auto hideSpinner = ShowSpinner();
  // The id and the position below are taken now, so that the callbacks can track the purchase and
  // show the rewards without the view.
  const int id = m_product.Id;
  Spotlight::sceneCommand()->StartRoutine(InAppAdComponent::PurchaseAdProduct(
      PurchaseInfoOf(m_product),
      [=, from = Object().WorldPosition()](const AddedResult& added) {
        // Each of the two callbacks has to hide the spinner, since nothing else here does.
        hideSpinner();
        AppService::Tracking().Event("ad_store_purchased", {{"id", id}});
        QueueRewards({added}, from);
        // Only the redraw needs the view; the rewards and the notification go ahead without it.
        if (self) self->Bind(self->m_product);
        PlayerDataManager::instance().PublishAdStoreProductRemainedNoti();
      },
      [=](const CloudScriptError& error) {
        hideSpinner();
        ToastMessage::instance()->ShowMessage(FailureText(error.Reason));
        AppService::Tracking().Event("ad_store_failed_activated",
                                     {{"errorCode", error.ErrorCode}, {"id", id}});
      }));
}

}  // namespace Viza
