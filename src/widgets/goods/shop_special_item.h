#pragma once
#include <memory>

#include "core/images/cloud_sprite_binder.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/time_helper.h"
#include "widgets/goods/package_offer.h"

namespace Viza {

class PendingCover;
class ShopElementChest;

/// A package with its background and the remaining time. The caller decides what a tap does.
class ShopSpecialItem : public Component {
 public:
  std::function<void(ShopSpecialItem&)> onClicked;

  void SetItem(PackageOffer offer);
  /// Shows the package on a taller background. Hides its contents and price, because the caller displays
  /// them.
  void SetItemAsHeader(PackageOffer offer, bool hasTitle);
  const PackageOffer& Offer() const { return m_offer; }
  PendingCover& Cover() const { return *cover; }

  void OnClick();
  void OnCreated() override;
  void OnFrame() override;
  void Preview();

 private:
  void ShowPrice();
  void ShowContents();

  Ref<Image> banner, currencyIcon;
  Ref<SceneObject> remoteBanner, passQuoriRibbon, limitedBase, valuableRibbon, contents, priceBase;
  Ref<Label> title, expired, valuableLabel, price;
  Ref<ShopElementChest> extraDeal;  // the chest of an extra deal, which is displayed instead of `contents`
  Ref<PendingCover> cover;

  PackageOffer m_offer;
  std::unique_ptr<CloudSpriteBinder> m_bannerBinder;
  TimeHelper::SecondTicker m_countdownTimer;
  COMPONENT(ShopSpecialItem, Component, banner, currencyIcon, remoteBanner, passQuoriRibbon, limitedBase,
            valuableRibbon, contents, priceBase, title, expired, valuableLabel, price, extraDeal, cover,
            OnClick, Preview)
};

}  // namespace Viza
