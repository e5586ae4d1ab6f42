#pragma once
#include <vector>

#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "lobby/shop/shop_section.h"
#include "rules/time_helper.h"

namespace Viza {

class ShopLegendDealsItem;

/// Sells legendary towers for the store's money. They change twice a day, and sooner for coins.
class ShopLegendDeals : public ShopSection {
 public:
  void Init() override;
  void OnPanelVisible(bool visible) override { m_isVisible = visible; }

  void OnClickRefreshButton();
  void OnClickedInfoButton();
  void OnFrame() override;
  void Preview();

 private:
  void CheckServerControlVisible();
  void OnLegendDealChanged();
  int RefreshCost() const;
  void CheckDeals();
  void SetRenewPending(bool pending);

  std::vector<Ref<ShopLegendDealsItem>> items;  // by the deals' ids
  Ref<Label> timeLeftText, renewText, renewCostText;
  Ref<Button> renewButton;
  Ref<SceneObject> coinIconObject, renewButtonLoading;
  bool m_isVisible = false, m_isRenewPending = false;
  int m_checkedRefreshTime = 0;  // of the offers that the services were last asked about
  TimeHelper::EachSecond m_second;
  COMPONENT(ShopLegendDeals, ShopSection, items, timeLeftText, renewText, renewCostText, renewButton,
            coinIconObject, renewButtonLoading, OnClickRefreshButton, OnClickedInfoButton, Preview)
};

}  // namespace Viza
