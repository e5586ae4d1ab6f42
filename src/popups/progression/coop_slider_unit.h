#pragma once
#include <functional>

#include "engine/draw/label.h"

namespace Viza {

/// A step of the slider for the number of chests, with its price in tickets.
class CoopSliderUnit : public Component {
 public:
  void SetUnit(int chestAmount, int tickets, bool isAffordable, std::function<void()> onClick);
  void SetFocused(bool isFocused) { coopChestIcon->SetActive(isFocused); }
  void OnPressed() {
    if (m_onClick) m_onClick();
  }

 private:
  Ref<SceneObject> activeIcon, inactiveIcon, coopChestIcon;
  Ref<Label> coopChestAmount, coopTicketAmount;
  std::function<void()> m_onClick;
  COMPONENT(CoopSliderUnit, Component, activeIcon, inactiveIcon, coopChestIcon, coopChestAmount,
            coopTicketAmount, OnPressed)
};

}  // namespace Viza
