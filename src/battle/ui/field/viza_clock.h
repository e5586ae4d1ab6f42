#pragma once
#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// Light that runs once around a die while it ripens. When it has come round, something happens.
class VizaClock : public SortedGraphic {
 public:
  float share = 0;
  void Draw(Painter& painter) override;
  COMPONENT(VizaClock, SortedGraphic)
};

}  // namespace Viza
