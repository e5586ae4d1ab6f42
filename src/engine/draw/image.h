#pragma once
#include "engine/draw/graphic.h"
#include "engine/draw/sprite.h"

namespace Engine {

/// How much of an image `fillAmount` leaves: a bar that grows towards a side, or a clock's hand from the top.
enum class FillMethod { None, ToRight, ToLeft, ToTop, ToBottom, Clockwise, Anticlockwise };
DESCRIBE_ENUM(FillMethod, None, ToRight, ToLeft, ToTop, ToBottom, Clockwise, Anticlockwise)

/// A picture in the interface, stretched over its object's rectangle. Without a sprite: a plain rectangle.
class Image : public Graphic {
 public:
  Image() { takesTouches = true; }

  Sprite sprite;
  FillMethod fillMethod = FillMethod::None;
  float fillAmount = 1;
  bool sliced = true;  // where the picture has edges that keep their size
  bool keepsAspect = false;
  bool covers = false;  // keeps its shape too, but leaves no part of the rectangle free and may stand over it
  bool flipX = false, flipY = false;

  void Draw(Painter& painter) override;
  COMPONENT(Image, Graphic, sprite, fillMethod, fillAmount, sliced, keepsAspect, covers, flipX, flipY)
};

}  // namespace Engine
