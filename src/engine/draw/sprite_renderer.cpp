#include "engine/draw/sprite_renderer.h"

#include "engine/draw/canvas.h"
#include "engine/draw/painter.h"

namespace Engine {

REGISTER_COMPONENT(SpriteRenderer);

void SpriteRenderer::Draw(Painter& painter) {
  if (!sprite) return;
  // Within the interface the object's own unit is a pixel of the canvas, in the world it is 192 of them.
  const bool inInterface = Canvas::Of(Object()) != nullptr;
  const Vec2 size = sprite.Size() * (inInterface ? 1 : 1 / Canvas::kUnitsPerWorldUnit);
  painter.DrawPicture(sprite, {-size.x / 2, -size.y / 2, size.x, size.y}, colour, flipX, flipY);
}

}  // namespace Engine
