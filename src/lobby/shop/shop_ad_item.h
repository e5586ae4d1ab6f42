#pragma once
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "player/backend/renewal_timer.h"

namespace Viza {

/// Diamonds for watching an advertisement. They are available again after some time.
class ShopAdItem : public Component {
 public:
  /// Updates the whole item after `freeDiamondDeal` in PlayerData has changed.
  void SetItem();
  /// Updates the parts that change with time, and the shop's badge. Requests the next deal when the current
  /// one has ended.
  void BindDynamic();
  void OnClickAdButton();
  void OnClickDisabledButton();

 private:
  void RequestNextDealIfDue();

  Ref<Label> diamondAmount, freeInValue;
  Ref<Button> button;
  Ref<SceneObject> disabledObject;  // covers the button while the player must wait
  RenewalTimer m_renewalTimer;
  bool m_isRequesting = false;
  COMPONENT(ShopAdItem, Component, diamondAmount, freeInValue, button, disabledObject, OnClickAdButton,
            OnClickDisabledButton)
};

}  // namespace Viza
