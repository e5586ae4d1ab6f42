#pragma once
#include "engine/component_type.h"
#include "engine/draw/colour.h"

namespace Engine {

class Painter;

/// Base class of visible components, such as images, labels and sprites.
class Graphic : public Component {
 public:
  Colour colour;
  // In a canvas, receives touches on its rectangle and hides them from objects behind it.
  bool takesTouches = false;

  virtual void Draw(Painter& painter) = 0;
  COMPONENT(Graphic, Component, colour, takesTouches)
};

}  // namespace Engine
