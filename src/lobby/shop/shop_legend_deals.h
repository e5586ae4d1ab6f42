#pragma once
#include <vector>

#include "lobby/shop/renewed_deals.h"

namespace Viza {

class ShopLegendDealsItem;

/// Shows legendary towers with their prices in real money.
class ShopLegendDeals : public RenewedDeals {
 public:
  ShopLegendDeals();
  void Init() override;
  void OnClickRefreshButton();
  void OnClickedInfoButton();
  void Preview();

 private:
  void CheckServerControlVisible();  // shows or hides the section
  void OnLegendDealChanged();
  void SetItemsRenewing(bool renewing) override;

  std::vector<Ref<ShopLegendDealsItem>> items;  // indexed by the deals' ids
  COMPONENT(ShopLegendDeals, RenewedDeals, items, OnClickRefreshButton, OnClickedInfoButton, Preview)
};

}  // namespace Viza
