#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "rules/rewards/reward_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class VizaGauge;
struct AddedResult;

/// An offer and its price.
struct Purchase {
  RewardType type{};
  int amount = 0;
  VizaType tower{};  // set only for cards of a tower
  PriceType price{};
  int priceAmount = 0;
};

/// Shows an offer with its price. For cards of a tower that the player owns, also shows the progress towards
/// its next level.
class PurchaseView : public Component {
 public:
  void SetTitle(std::string_view text) { titleText->text = text; }
  void SetContent(const Purchase& purchase, std::function<void()> onYes);
  /// Shows that the player has bought the offer.
  void SetContentResult(const AddedResult& added);
  void SetPending(bool isPending) { loadingObject->SetActive(isPending); }
  /// Disables the purchase. Used when the offer is about to end.
  void DisablePurchase();
  void OnYesPressed();

 private:
  void ShowTower(int amount);
  void AnimateCardsIntoGauge(int cards);

  Ref<Label> titleText, priceText;
  // `amountText` is below the picture. For cards, `cardsText` beside the tower is used instead.
  Ref<Label> amountText, cardsText;
  Ref<Image> picture, priceIcon;
  Ref<SceneObject> glow, collectedObject, loadingObject;
  Ref<VizaGauge> vizaGauge;
  Ref<SceneObject> newObject;  // shown instead of the gauge if the player doesn't own the tower
  Ref<Button> yesButton;
  VizaType m_tower{};
  std::function<void()> m_onYes;
  COMPONENT(PurchaseView, Component, titleText, priceText, amountText, cardsText, picture, priceIcon, glow,
            collectedObject, loadingObject, vizaGauge, newObject, yesButton, OnYesPressed)
};

}  // namespace Viza
