#pragma once
#include "engine/draw/graphic.h"
#include "engine/draw/sprite.h"

namespace Engine {

/// How `fillAmount` cuts an image: like a bar that grows towards one side, or like a clock hand that starts
/// at the top.
enum class FillMethod { None, ToRight, ToLeft, ToTop, ToBottom, Clockwise, Anticlockwise };
DESCRIBE_ENUM(FillMethod, None, ToRight, ToLeft, ToTop, ToBottom, Clockwise, Anticlockwise)

/// A picture in the interface, stretched over its object's rectangle. Without a sprite, it is a plain
/// rectangle.
class Image : public Graphic {
 public:
  Image() { takesTouches = true; }

  Sprite sprite;
  FillMethod fillMethod = FillMethod::None;
  float fillAmount = 1;
  bool sliced = true;  // keeps the size of the picture's edges if the sprite defines them
  bool keepsAspect = false;
  bool covers = false;  // like `keepsAspect`, but fills the rectangle and may extend beyond it
  bool flipX = false, flipY = false;

  void Draw(Painter& painter) override;
  COMPONENT(Image, Graphic, sprite, fillMethod, fillAmount, sliced, keepsAspect, covers, flipX, flipY)
};

}  // namespace Engine
