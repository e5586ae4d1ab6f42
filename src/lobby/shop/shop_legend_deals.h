#pragma once
#include <vector>

#include "lobby/shop/renewed_deals.h"

namespace Viza {

class ShopLegendDealsItem;

/// Sells legendary towers for the store's money.
class ShopLegendDeals : public RenewedDeals {
 public:
  ShopLegendDeals();
  void Init() override;
  void OnClickRefreshButton();
  void OnClickedInfoButton();
  void Preview();

 private:
  void CheckServerControlVisible();
  void OnLegendDealChanged();
  void SetItemsRenewing(bool renewing) override;

  std::vector<Ref<ShopLegendDealsItem>> items;  // by the deals' ids
  COMPONENT(ShopLegendDeals, RenewedDeals, items, OnClickRefreshButton, OnClickedInfoButton, Preview)
};

}  // namespace Viza
