#pragma once
#include <functional>

#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

class ChestContentList;
class PossibleTowersBubble;
class ShopElementChest;
struct Chest;

/// Offers a chest for watching an advertisement.
class SupportPopup : public Popup {
 public:
  void SetPopup(const Chest& chest, std::function<void()> onBuy);
  /// Returns where the chest's coins start to fly to their counter.
  Vec2 EffectPosition() const;
  void OnEarnButtonPressed();
  void Preview();

 private:
  Ref<Label> titleText, coinAmountText;
  Ref<SceneObject> coinObject, earnButton;
  Ref<ShopElementChest> chestElement;
  Ref<ChestContentList> chestInfoItems;
  Ref<PossibleTowersBubble> possibleTowersBubble;
  std::function<void()> m_onAdvertisementWatched;
  COMPONENT(SupportPopup, Popup, titleText, coinAmountText, coinObject, earnButton, chestElement,
            chestInfoItems, possibleTowersBubble, OnEarnButtonPressed, Preview)
};

}  // namespace Viza
