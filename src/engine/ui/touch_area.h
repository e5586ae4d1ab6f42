#pragma once
#include "engine/component_type.h"

namespace Engine {

/// Receives touches without being visible, in the world or in the interface.
class TouchArea : public Component {
 public:
  Vec2 area;  // size, centred on the object's position; 0 0: the object's rectangle
  Box LocalBox() const;
  COMPONENT(TouchArea, Component, area)
};

}  // namespace Engine
