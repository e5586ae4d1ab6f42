#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Keeps its object as wide as the outermost canvas, even if its parent is narrower.
class FittingInParentCanvas : public Component {
 public:
  float extraWidth = 0;  // extra width on each side
  void OnLateFrame() override;
  COMPONENT(FittingInParentCanvas, Component, extraWidth)
};

}  // namespace Viza
