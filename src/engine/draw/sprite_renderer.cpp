#include "engine/draw/sprite_renderer.h"

#include "engine/draw/painter.h"

namespace Engine {

REGISTER_COMPONENT(SpriteRenderer);

void SpriteRenderer::Draw(Painter& painter) {
  if (!sprite) return;
  const Vec2 size = sprite.Size() * painter.State().unitsPerPicturePixel;
  painter.DrawPicture(sprite, {-size.x / 2, -size.y / 2, size.x, size.y}, colour, flipX, flipY);
}

}  // namespace Engine
