#pragma once
#include "core/popups/popup.h"
#include "popups/shop/purchase_view.h"

namespace Viza {

struct RewardItem;

/// Asks for confirmation before a purchase, and shows the result. The purchase itself is up to the caller.
class ItemPurchasePopup : public Popup {
 public:
  using Action = std::function<void()>;

  void SetTitle(std::string_view text) { purchaseView->SetTitle(text); }
  void SetContent(const RewardItem& reward, PriceType price, int priceAmount, Action onYes);
  void SetContent(const Purchase& purchase, Action onYes) {
    purchaseView->SetContent(purchase, std::move(onYes));
  }
  void SetContentResult(const AddedResult& added) { purchaseView->SetContentResult(added); }
  void SetPending(bool isPending) { purchaseView->SetPending(isPending); }
  void DisablePurchase() { purchaseView->DisablePurchase(); }
  void OnYesPressed() { purchaseView->OnYesPressed(); }
  void Preview();

 private:
  Ref<PurchaseView> purchaseView;
  COMPONENT(ItemPurchasePopup, Popup, purchaseView, Preview)
};

}  // namespace Viza
