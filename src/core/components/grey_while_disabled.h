#pragma once
#include "engine/draw/graphic.h"
#include "engine/ui/control.h"

namespace Viza {

/// Greys a picture or text while the control that it belongs to is disabled.
class GreyWhileDisabled : public Component {
 public:
  void OnCreated() override;
  void OnLateFrame() override;

 private:
  Colour disabledColor = Colour::FromBytes(0x9A, 0x94, 0xB4);
  Colour m_initColor;
  Ref<Control> m_target;
  Ref<Graphic> m_graphic;
  bool m_interactable = true;
  COMPONENT(GreyWhileDisabled, Component, disabledColor)
};

}  // namespace Viza
