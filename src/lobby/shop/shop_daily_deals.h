#pragma once
#include <vector>

#include "lobby/shop/renewed_deals.h"

namespace Viza {

class ShopAdItem;
class ShopItem;

/// Six deals that change each day, or earlier for an advertisement or coins, and diamonds for nothing.
class ShopDailyDeals : public RenewedDeals {
 public:
  ShopDailyDeals();
  void Init() override;
  /// A quest may have begun that pays for the next renewal.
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

  std::vector<Ref<ShopItem>> items;  // by the deals' ids
  Ref<SceneObject> renewButtonNormal, renewButtonDisabled, adsIconObject;
  Ref<ShopAdItem> shopAdItem;
  TimeHelper::EachSecond m_adSecond;
  COMPONENT(ShopDailyDeals, RenewedDeals, items, renewButtonNormal, renewButtonDisabled, adsIconObject,
            shopAdItem, OnClickRefreshButton, OnClickedInfoButton, Preview, PreviewSoldOut)
};

}  // namespace Viza
