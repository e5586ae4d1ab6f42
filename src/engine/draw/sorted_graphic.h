#pragma once
#include "engine/draw/graphic.h"
#include "engine/draw/sorting.h"

namespace Engine {

/// A graphic with its own place in the drawing order, independent of the tree. Used for things of the world,
/// even inside the interface.
class SortedGraphic : public Graphic {
 public:
  SortingLayer layer = SortingLayer::Default;
  int order = 0;
  COMPONENT(SortedGraphic, Graphic, layer, order)
};

}  // namespace Engine
