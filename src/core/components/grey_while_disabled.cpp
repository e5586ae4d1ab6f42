#include "core/components/grey_while_disabled.h"

namespace Viza {

REGISTER_COMPONENT(GreyWhileDisabled);

void GreyWhileDisabled::OnCreated() {
  m_target = Object().GetHereOrAbove<Control>();
  m_graphic = Object().Get<Graphic>();
  m_initColor = m_graphic->colour;
}

void GreyWhileDisabled::OnLateFrame() {
  const bool isInteractable = m_target->IsInteractable();
  if (std::exchange(m_interactable, isInteractable) != isInteractable)
    m_graphic->colour = isInteractable ? m_initColor : disabledColor;
}

}  // namespace Viza
