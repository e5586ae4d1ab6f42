#pragma once
#include "engine/component_type.h"
#include "engine/draw/colour.h"

namespace Engine {

class Painter;

/// Whatever can be seen: the base of images, labels and sprites.
class Graphic : public Component {
 public:
  Colour colour;
  bool takesTouches = false;  // a touch on its rectangle ends here

  virtual void Draw(Painter& painter) = 0;
  COMPONENT(Graphic, Component, colour, takesTouches)
};

}  // namespace Engine
