#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Keeps its object as wide as the window, however narrow the part of the screen that it lies on.
class FittingInParentCanvas : public Component {
 public:
  float beyond = 0;  // so much further on either side
  void OnLateFrame() override;
  COMPONENT(FittingInParentCanvas, Component, beyond)
};

}  // namespace Viza
