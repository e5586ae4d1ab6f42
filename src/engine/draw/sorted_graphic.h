#pragma once
#include "engine/draw/graphic.h"
#include "engine/draw/sorting.h"

namespace Engine {

/// A graphic that is sorted by its own layer and order, even inside a canvas.
class SortedGraphic : public Graphic {
 public:
  SortingLayer layer = SortingLayer::Default;
  int order = 0;
  COMPONENT(SortedGraphic, Graphic, layer, order)
};

}  // namespace Engine
