#pragma once
#include "engine/ui/control.h"

namespace Engine {

class Button : public Control, public ITapped {
 public:
  Event<> onClick;

  /// Same as a tap, so it does nothing while the button isn't interactable.
  void Click() {
    if (IsInteractable()) onClick.Raise();
  }
  void OnTapped(PointerEvent&) override { Click(); }
  COMPONENT(Button, Control, onClick, Click)
};

}  // namespace Engine
