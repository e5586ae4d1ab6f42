#pragma once
#include <SDL_rect.h>

#include <cstdint>

namespace Engine {

/// Where some pixels begin in memory, and how many lie from one row to the next. Their colours are multiplied
/// by their alpha.
template <class Pixel>
struct PixelRows {
  Pixel* first;
  int perRow;
  operator PixelRows<const Pixel>() const { return {first, perRow}; }
};

/// Lays a picture over what is there and shows through where the picture is faint. `colour` multiplies the
/// picture's own. The result is Pixman's to the bit, in less than half its time.
void Blend(PixelRows<std::uint32_t> target, PixelRows<const std::uint32_t> picture, SDL_Point size,
           std::uint32_t colour);

}  // namespace Engine
