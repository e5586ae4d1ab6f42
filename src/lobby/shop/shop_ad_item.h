#pragma once
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "player/backend/renewal_pace.h"

namespace Viza {

/// Diamonds for watching an advertisement, again and again after a while.
class ShopAdItem : public Component {
 public:
  /// The player's deal has changed.
  void SetItem();
  /// Time has passed.
  void BindDynamic();
  void OnClickAdButton();
  void OnClickDisabledButton();

 private:
  void AskForNextDay();

  Ref<Label> diamondAmount, freeInValue;
  Ref<Button> button;
  Ref<SceneObject> disabledObject;  // over it while the player waits
  RenewalPace m_pace;
  bool m_isAsking = false;
  COMPONENT(ShopAdItem, Component, diamondAmount, freeInValue, button, disabledObject, OnClickAdButton,
            OnClickDisabledButton)
};

}  // namespace Viza
