#include "engine/draw/image.h"

#include "engine/draw/painter.h"

namespace Engine {

REGISTER_COMPONENT(Image);

static Box FilledPart(Box box, FillMethod method, float fraction) {
  fraction = std::clamp(fraction, 0.0f, 1.0f);
  const float width = box.width * fraction, height = box.height * fraction;
  switch (method) {
    case FillMethod::ToRight:
      return {box.x, box.y, width, box.height};
    case FillMethod::ToLeft:
      return {box.x + box.width - width, box.y, width, box.height};
    case FillMethod::ToTop:
      return {box.x, box.y, box.width, height};
    case FillMethod::ToBottom:
      return {box.x, box.y + box.height - height, box.width, height};
    default:
      return box;
  }
}

void Image::Draw(Painter& painter) {
  Box box = Object().LocalBox();
  if ((keepsAspect || covers) && sprite && box.width > 0 && box.height > 0) {
    const auto [least, most] = std::minmax({box.width / sprite.Size().x, box.height / sprite.Size().y});
    const Vec2 size = sprite.Size() * (covers ? most : least), centre = box.Centre();
    box = {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
  }
  if (fillMethod == FillMethod::Clockwise || fillMethod == FillMethod::Anticlockwise)
    return painter.DrawRadial(sprite, box, colour, fillAmount, fillMethod == FillMethod::Clockwise);

  const PaintState before = painter.State();
  const bool isPartlyFilled = fillMethod != FillMethod::None && fillAmount < 1;
  if (isPartlyFilled) {
    PaintState part = before;
    part.clip = painter.ToPixels(FilledPart(box, fillMethod, fillAmount));
    if (before.clip) part.clip = Overlap(*before.clip, *part.clip);
    painter.SetState(part);
  }
  if (sliced && sprite.SliceEdges()) {
    painter.DrawSliced(sprite, box, colour);
  } else {
    painter.DrawPicture(sprite, box, colour, flipX, flipY);
  }
  if (isPartlyFilled) painter.SetState(before);
}

}  // namespace Engine
