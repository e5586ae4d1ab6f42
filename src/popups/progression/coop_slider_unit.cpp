/*
 * Fills one slider step with its chest count and ticket price, and lets its button react only if
 * the player can afford it.
 */
#include "popups/progression/coop_slider_unit.h"

#include "engine/format.h"
#include "engine/ui/button.h"

namespace Viza {

REGISTER_COMPONENT(CoopSliderUnit);

void CoopSliderUnit::SetUnit(int chestAmount, int tickets, bool isAffordable, std::function<void()> onClick) {
  m_onClick = std::move(onClick);
  Object().Get<Button>()->interactable = isAffordable;
  activeIcon->SetActive(isAffordable);
  inactiveIcon->SetActive(!isAffordable);
  coopChestAmount->text = Format("x{0}", chestAmount);
  coopTicketAmount->text = Format("{0}", tickets);
}

}  // namespace Viza
