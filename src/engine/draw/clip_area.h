#pragma once
#include "engine/component_type.h"

namespace Engine {

/// What is below it is drawn inside its object's rectangle only.
class ClipArea : public Component {
 public:
  COMPONENT(ClipArea, Component)
};

}  // namespace Engine
