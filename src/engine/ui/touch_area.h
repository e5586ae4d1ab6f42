#pragma once
#include "engine/component_type.h"

namespace Engine {

/// Takes touches without being seen: an object of the world, or a part of the interface.
class TouchArea : public Component {
 public:
  Vec2 area;  // around the object's place, in its own units; 0 0: its rectangle
  Box LocalBox() const;
  COMPONENT(TouchArea, Component, area)
};

}  // namespace Engine
