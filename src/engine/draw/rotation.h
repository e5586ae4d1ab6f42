#pragma once
#include "engine/draw/blending.h"

namespace Engine {

/// A picture with premultiplied colours, its size, and the direction in which it is read.
struct RotatedPicture {
  PixelRows<const std::uint32_t> picture;
  SDL_Point size;
  bool isOpaque;
  /// The distance in the picture between neighbouring pixels of a target row, in 65536ths of a pixel.
  std::int32_t stepX = 0, stepY = 0;
};

struct PixelRun {
  int first, end;  // `end` is exclusive
};
/// Fills one row with a rotated picture, and returns which pixels the picture covers. Interpolates between
/// the picture's pixels. `x` and `y` are the position of the row's first pixel in the picture, also in
/// 65536ths. That position may be far outside the picture. The result is identical to Pixman's, in a third of
/// its time.
PixelRun FillRotatedRow(std::uint32_t* target, int width, const RotatedPicture& rotated, std::int64_t x,
                        std::int64_t y);

}  // namespace Engine
