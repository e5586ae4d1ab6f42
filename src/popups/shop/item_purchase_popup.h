#pragma once
#include "core/popups/popup.h"
#include "popups/shop/purchase_view.h"

namespace Viza {

struct RewardItem;

/// Asks for confirmation before a purchase, and shows the result. The purchase itself is up to the caller.
class ItemPurchasePopup : public Popup {
 public:
  using Action = std::function<void()>;

  void SetTitle(std::string_view text) { offer->SetTitle(text); }
  void SetContent(const RewardItem& reward, PriceType price, int priceAmount, Action onYes);
  void SetContent(const Purchase& purchase, Action onYes) { offer->SetContent(purchase, std::move(onYes)); }
  void SetContentResult(const AddedResult& added) { offer->SetContentResult(added); }
  void SetPending(bool isPending) { offer->SetPending(isPending); }
  void DisablePurchase() { offer->DisablePurchase(); }
  void OnYesPressed() { offer->OnYesPressed(); }
  void Preview();

 private:
  Ref<PurchaseView> offer;
  COMPONENT(ItemPurchasePopup, Popup, offer, Preview)
};

}  // namespace Viza
