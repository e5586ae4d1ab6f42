#pragma once
#include "engine/draw/blending.h"

namespace Engine {

/// A picture whose colours are multiplied by their alpha, and how large it is.
struct Turned {
  PixelRows<const std::uint32_t> picture;
  SDL_Point size;
  bool isOpaque;
  /// The way from one pixel of the target to the next in its row, in 65536ths of the picture's.
  std::int32_t right = 0, down = 0;
};

struct PixelRun {
  int first, end;  // the last one is outside
};
/// Fills those pixels of a row that meet the picture, and tells which: between the picture's pixels lies
/// their mean. `x` and `y`, in 65536ths as well, are the place of the row's first pixel, be it far away. The
/// result is Pixman's to the bit, in a third of its time.
PixelRun TurnRow(std::uint32_t* target, int width, const Turned& turned, std::int64_t x, std::int64_t y);

}  // namespace Engine
