#pragma once
#include "engine/draw/graphic.h"
#include "engine/ui/control.h"

namespace Viza {

/// Beside a picture or a text that lies on a control: it is grey while the control refuses.
class Grayscale : public Component {
 public:
  void OnCreated() override;
  void OnLateFrame() override;

 private:
  Colour disabledColor = Colour::Bytes(0x9A, 0x94, 0xB4);
  Colour m_initColor;
  Ref<Control> m_target;
  Ref<Graphic> m_graphic;
  bool m_interactable = true;
  COMPONENT(Grayscale, Component, disabledColor)
};

}  // namespace Viza
