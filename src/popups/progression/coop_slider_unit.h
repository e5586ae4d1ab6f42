#pragma once
#include <functional>

#include "engine/draw/label.h"

namespace Viza {

/// A step of "how many?": so many chests for so many tickets.
class CoopSliderUnit : public Component {
 public:
  /// It can only be chosen by who has the tickets.
  void SetUnit(int chestAmount, int tickets, bool isAffordable, std::function<void()> onClick);
  void SetFocused(bool isFocused) { coopChestIcon->SetActive(isFocused); }
  void OnPressed() {
    if (m_onClick) m_onClick();
  }

 private:
  Ref<SceneObject> activeIcon, inactiveIcon, coopChestIcon;  // the latter marks the chosen one
  Ref<Label> coopChestAmount, coopTicketAmount;
  std::function<void()> m_onClick;
  COMPONENT(CoopSliderUnit, Component, activeIcon, inactiveIcon, coopChestIcon, coopChestAmount,
            coopTicketAmount, OnPressed)
};

}  // namespace Viza
