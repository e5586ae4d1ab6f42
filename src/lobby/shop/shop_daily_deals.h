#pragma once
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "lobby/shop/shop_section.h"
#include "rules/time_helper.h"

namespace Viza {

class ShopAdItem;
class ShopItem;

/// Six deals that change each day, or earlier for an advertisement or coins, and diamonds for nothing.
class ShopDailyDeals : public ShopSection {
 public:
  void Init() override;
  void OnPanelVisible(bool visible) override { m_isVisible = visible; }
  void OnFrame() override;
  void OnClickRefreshButton();
  void OnClickedInfoButton();
  void Preview();

 private:
  void OnPlayerDataChanged();
  void OnDailyDealChanged();
  void OnFreeDiamondDealChanged();
  void UpdateRefreshButton();
  void CheckDeals();
  void RefreshDailyItems();
  void RefreshDailyItemsByQuest();
  void SetRenewPending(bool pending);

  std::vector<Ref<ShopItem>> items;  // by the deals' ids
  Ref<Label> timeLeftText, renewText, renewCostText;
  Ref<Button> renewButton;
  Ref<SceneObject> renewButtonLoading, renewButtonNormal, renewButtonDisabled, coinIconObject, adsIconObject;
  Ref<ShopAdItem> shopAdItem;
  TimeHelper::EachSecond m_second;
  int m_checkedRefreshTime = 0;  // the server was asked about the deals that end then
  bool m_isVisible = false, m_isRenewPending = false;
  COMPONENT(ShopDailyDeals, ShopSection, items, timeLeftText, renewText, renewCostText, renewButton,
            renewButtonLoading, renewButtonNormal, renewButtonDisabled, coinIconObject, adsIconObject,
            shopAdItem, OnClickRefreshButton, OnClickedInfoButton, Preview)
};

}  // namespace Viza
