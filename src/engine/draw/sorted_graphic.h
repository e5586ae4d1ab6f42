#pragma once
#include "engine/draw/graphic.h"
#include "engine/draw/sorting.h"

namespace Engine {

/// What sorts by itself, wherever it stands in the tree: things of the world, also within the interface.
class SortedGraphic : public Graphic {
 public:
  SortingLayer layer = SortingLayer::Default;
  int order = 0;
  COMPONENT(SortedGraphic, Graphic, layer, order)
};

}  // namespace Engine
