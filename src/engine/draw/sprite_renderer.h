#pragma once
#include "engine/draw/graphic.h"
#include "engine/draw/sorting.h"
#include "engine/draw/sprite.h"

namespace Engine {

/// A picture in the world, around its object's place and in its own size. It sorts by itself, also when it
/// stands within the interface.
class SpriteRenderer : public Graphic {
 public:
  Sprite sprite;
  SortingLayer layer = SortingLayer::Default;
  int order = 0;
  bool flipX = false, flipY = false;

  void Draw(Painter& painter) override;
  COMPONENT(SpriteRenderer, Graphic, sprite, layer, order, flipX, flipY)
};

}  // namespace Engine
