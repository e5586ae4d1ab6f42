#pragma once
#include "engine/ui/control.h"

namespace Engine {

/// Does something when it is tapped.
class Button : public Control, public ITapped {
 public:
  Event<> onClick;

  /// As if it were tapped: a button that refuses does nothing.
  void Click() {
    if (IsInteractable()) onClick.Raise();
  }
  void OnTapped(PointerEvent&) override { Click(); }
  COMPONENT(Button, Control, onClick, Click)
};

}  // namespace Engine
