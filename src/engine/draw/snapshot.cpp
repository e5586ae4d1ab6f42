#include "engine/draw/snapshot.h"

#include <SDL.h>

#include <memory>
#include <stdexcept>

#include "engine/draw/camera.h"
#include "engine/draw/drawing.h"
#include "engine/draw/painter.h"

namespace Engine {

Bitmap TakeSnapshot() {
  const Vec2 size = ScreenSize();
  Bitmap bitmap{static_cast<int>(size.x), static_cast<int>(size.y), {}};
  bitmap.pixels.resize(static_cast<std::size_t>(bitmap.width) * static_cast<std::size_t>(bitmap.height));
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> surface(
      SDL_CreateRGBSurfaceWithFormatFrom(bitmap.pixels.data(), bitmap.width, bitmap.height, 32,
                                         bitmap.width * 4, SDL_PIXELFORMAT_ARGB8888),
      SDL_FreeSurface);
  const std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> renderer(
      surface ? SDL_CreateSoftwareRenderer(surface.get()) : nullptr, SDL_DestroyRenderer);
  if (!renderer) throw std::runtime_error(std::string("No picture can be drawn: ") + SDL_GetError());
  Painter painter(renderer.get());
  painter.BeginFrame(kNight);
  DrawWorld(painter);
  SDL_RenderFlush(renderer.get());
  return bitmap;
}

}  // namespace Engine
