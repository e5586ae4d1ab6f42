#pragma once
#include "engine/draw/sorted_graphic.h"
#include "engine/draw/sprite.h"

namespace Engine {

/// A picture in its own size, centred on its object.
class SpriteRenderer : public SortedGraphic {
 public:
  Sprite sprite;
  bool flipX = false, flipY = false;

  void Draw(Painter& painter) override;
  COMPONENT(SpriteRenderer, SortedGraphic, sprite, flipX, flipY)
};

}  // namespace Engine
