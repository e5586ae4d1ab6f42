#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "rules/time_helper.h"

namespace Viza {

class ShopSpecialItem;
struct PackageOffer;

/// Shows the contents and the price of a package. Packages for coins or diamonds can be bought here. Those
/// for real money can't, because there is no store.
class PackagePopup : public Popup {
 public:
  void SetPackage(const PackageOffer& offer);
  void OnPurchaseButtonClicked();
  void OnFrame() override;
  void Preview();
  void PreviewChest();
  void PreviewSeason();

 private:
  void ShowScaledRewards(const PackageOffer& offer);
  void BuyExtraDeal(const PackageOffer& offer);
  void SetPending(bool isPending) { pendingObject->SetActive(isPending); }

  Ref<Label> titleLabel, priceLabel, notForSaleLabel;
  Ref<ShopSpecialItem> specialItem;
  Ref<Image> priceIcon;
  Ref<Button> purchaseButton;
  Ref<SceneObject> pendingObject, rewardList;
  TimeHelper::SecondTicker m_updateTimer;
  COMPONENT(PackagePopup, Popup, titleLabel, priceLabel, notForSaleLabel, specialItem, priceIcon,
            purchaseButton, pendingObject, rewardList, OnPurchaseButtonClicked, Preview, PreviewChest,
            PreviewSeason)
};

}  // namespace Viza
