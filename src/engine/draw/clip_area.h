#pragma once
#include "engine/component_type.h"

namespace Engine {

/// Clips its object and the object's descendants to the object's rectangle.
class ClipArea : public Component {
 public:
  COMPONENT(ClipArea, Component)
};

}  // namespace Engine
