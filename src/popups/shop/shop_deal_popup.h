#pragma once
#include "popups/shop/item_purchase_popup.h"
#include "rules/time_helper.h"

namespace Viza {

struct CommonReward;

/// Offers one of the daily deals. Closes if the deals change before the player has bought it.
class ShopDealPopup : public ItemPurchasePopup {
 public:
  void SetContent(const CommonReward& deal, Action onYes);
  void SetContentResult(const AddedResult& added);

  void OnCreated() override;
  void OnFrame() override;
  void Preview();
  void PreviewNew();
  void PreviewFree();
  void PreviewCollected();

 private:
  void OnDailyDealChanged();

  bool m_isCollected = false;
  int m_dealsUpdatedAt = 0;  // `updatedAt` of the deals that include this one
  TimeHelper::SecondTicker m_updateTimer;
  COMPONENT(ShopDealPopup, ItemPurchasePopup, Preview, PreviewNew, PreviewFree, PreviewCollected)
};

}  // namespace Viza
