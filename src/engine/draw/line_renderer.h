#pragma once
#include <vector>

#include "engine/draw/sorted_graphic.h"

namespace Engine {

/// A glowing line through points in the object's own units: straight like a beam, or flickering like
/// lightning.
class LineRenderer : public SortedGraphic {
 public:
  float width = 10;      // the glow is three times as wide
  float jaggedness = 0;  // how far lightning deviates from the straight line
  std::vector<Vec2> points;

  void Draw(Painter& painter) override;
  COMPONENT(LineRenderer, SortedGraphic, width, jaggedness)
};

}  // namespace Engine
