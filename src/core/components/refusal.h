#pragma once
#include "engine/component_type.h"
#include "engine/event.h"
#include "engine/ui/pointer.h"

namespace Viza {

/// Plays an error sound when this object's button is pressed while it is disabled. `onRefused` can explain
/// the reason.
class Refusal : public Component, public ITouchDown {
 public:
  Event<> onRefused;
  void OnTouchDown(PointerEvent&) override;
  COMPONENT(Refusal, Component, onRefused)
};

}  // namespace Viza
