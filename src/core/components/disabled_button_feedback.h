#pragma once
#include "engine/component_type.h"
#include "engine/event.h"
#include "engine/ui/pointer.h"

namespace Viza {

/// Plays an error sound when this object's button is pressed while it is disabled. `onPressedWhileDisabled`
/// can explain the reason.
class DisabledButtonFeedback : public Component, public ITouchDown {
 public:
  Event<> onPressedWhileDisabled;
  void OnTouchDown(PointerEvent&) override;
  COMPONENT(DisabledButtonFeedback, Component, onPressedWhileDisabled)
};

}  // namespace Viza
