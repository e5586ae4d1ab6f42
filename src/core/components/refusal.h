#pragma once
#include "engine/component_type.h"
#include "engine/event.h"
#include "engine/ui/pointer.h"

namespace Viza {

/// Beside a button: a press that the button refuses is answered all the same, and can be told why.
class Refusal : public Component, public ITouchDown {
 public:
  Event<> onRefused;
  void OnTouchDown(PointerEvent&) override;
  COMPONENT(Refusal, Component, onRefused)
};

}  // namespace Viza
