#pragma once
#include <vector>

#include "lobby/shop/renewed_deals.h"

namespace Viza {

class ShopAdItem;
class ShopItem;

/// Six deals, which change at midnight and noon UTC. The player can replace them earlier for an advertisement
/// or coins. Also contains the free diamonds.
class ShopDailyDeals : public RenewedDeals {
 public:
  ShopDailyDeals();
  void Init() override;
  /// Updates the price of the renewal, because a quest that makes it free may have begun.
  void OnPanelVisible(bool visible) override;
  void OnFrame() override;
  void OnClickRefreshButton();
  void OnClickedInfoButton();
  void Preview();
  void PreviewSoldOut();

 private:
  void OnPlayerDataChanged();
  void OnDailyDealChanged();
  void OnFreeDiamondDealChanged();
  void UpdateRefreshButton() override;
  void SetItemsRenewing(bool renewing) override;
  void RefreshDailyItemsByQuest();

  std::vector<Ref<ShopItem>> items;  // indexed by the deals' ids
  Ref<SceneObject> renewButtonNormal, renewButtonDisabled, adsIconObject;
  Ref<ShopAdItem> shopAdItem;
  TimeHelper::SecondTicker m_adUpdateTimer;
  COMPONENT(ShopDailyDeals, RenewedDeals, items, renewButtonNormal, renewButtonDisabled, adsIconObject,
            shopAdItem, OnClickRefreshButton, OnClickedInfoButton, Preview, PreviewSoldOut)
};

}  // namespace Viza
