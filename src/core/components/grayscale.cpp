#include "core/components/grayscale.h"

namespace Viza {

REGISTER_COMPONENT(Grayscale);

void Grayscale::OnCreated() {
  m_target = Object().GetAbove<Control>();
  m_graphic = Object().Get<Graphic>();
  m_initColor = m_graphic->colour;
}

void Grayscale::OnLateFrame() {
  const bool isInteractable = m_target->IsInteractable();
  if (std::exchange(m_interactable, isInteractable) != isInteractable)
    m_graphic->colour = isInteractable ? m_initColor : disabledColor;
}

}  // namespace Viza
