#pragma once
#include <SDL_rect.h>

#include <cstdint>

namespace Engine {

/// Premultiplied pixels in memory: a pointer to the first one, and the number of pixels from one row to the
/// next.
template <class Pixel>
struct PixelRows {
  Pixel* first;
  int stride;
  operator PixelRows<const Pixel>() const { return {first, stride}; }
};

/// Draws a picture over the target with alpha blending, tinted with `colour`. The result is identical to
/// Pixman's, but takes less than half the time.
void Blend(PixelRows<std::uint32_t> target, PixelRows<const std::uint32_t> picture, SDL_Point size,
           std::uint32_t colour);

}  // namespace Engine
