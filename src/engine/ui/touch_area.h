#pragma once
#include "engine/component_type.h"

namespace Engine {

/// Receives touches without being visible, in the world or in the interface.
class TouchArea : public Component {
 public:
  Vec2 area;  // around the object's position, in its own units; 0 0: the object's rectangle
  Box LocalBox() const;
  COMPONENT(TouchArea, Component, area)
};

}  // namespace Engine
