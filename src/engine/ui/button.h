#pragma once
#include "engine/ui/control.h"

namespace Engine {

class Button : public Control, public ITapped {
 public:
  Event<> onClick;

  void Click() {
    if (IsInteractable()) onClick.Raise();
  }
  void OnTapped(PointerEvent&) override { Click(); }
  COMPONENT(Button, Control, onClick, Click)
};

}  // namespace Engine
