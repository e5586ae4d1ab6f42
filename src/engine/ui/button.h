#pragma once
#include "engine/ui/control.h"

namespace Engine {

class Button : public Control, public ITapped {
 public:
  /// Enter clicks this button, unless something covers it. Set it for the confirm button of a popup with a
  /// single text field.
  bool takesEnter = false;
  Event<> onClick;

  void Click() {
    if (IsInteractable()) onClick.Raise();
  }
  void OnTapped(PointerEvent&) override { Click(); }
  COMPONENT(Button, Control, takesEnter, onClick, Click)
};

}  // namespace Engine
