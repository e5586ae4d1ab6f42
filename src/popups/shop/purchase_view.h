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

/// Something for sale, and the button with its price.
struct Purchase {
  RewardType type{};
  int amount = 0;
  VizaType tower{};  // of a reward of cards
  PriceType price{};
  int priceAmount = 0;
};

/// Goods in the light with their price. After the purchase it shows how far the new cards bring the player.
class PurchaseView : public Component {
 public:
  void SetTitle(std::string_view text) { titleText->text = text; }
  void SetContent(const Purchase& purchase, std::function<void()> onYes);
  void SetContentResult(const AddedResult& added);
  /// While the server is asked.
  void SetPending(bool isPending) { loadingObject->SetActive(isPending); }
  /// It is too late to buy it.
  void Lock();
  void OnYesPressed();

 private:
  void ShowTower(int amount);
  void CountDown(int cards);

  Ref<Label> titleText, priceText;
  Ref<Label> amountText, cardsText;  // amounts below their picture, cards beside their tower
  Ref<Image> picture, priceSign;
  Ref<SceneObject> glow, collectedObject, loadingObject;
  Ref<VizaGauge> vizaGauge;
  Ref<SceneObject> newObject;  // in the gauge's place, while the player hasn't got the tower
  Ref<Button> yesButton;
  VizaType m_tower{};
  std::function<void()> m_onYes;
  COMPONENT(PurchaseView, Component, titleText, priceText, amountText, cardsText, picture, priceSign, glow,
            collectedObject, loadingObject, vizaGauge, newObject, yesButton, OnYesPressed)
};

}  // namespace Viza
