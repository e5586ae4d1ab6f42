#pragma once
#include "engine/draw/blending.h"

namespace Engine {

/// A picture whose colours are multiplied by their alpha, and how large it is.
struct Turned {
  PixelRows<const std::uint32_t> picture;
  SDL_Point size;
  bool isOpaque;
  /// The way from one pixel of the target to the next in its row, in 65536ths of the picture's.
  std::int32_t right, down;
};

/// Fills a row with what it meets of the picture, from there on: between pixels lies their mean, beyond the
/// picture nothing. The result is Pixman's to the bit, in a third of its time.
void TurnRow(std::uint32_t* target, int width, const Turned& turned, std::int32_t x, std::int32_t y);

}  // namespace Engine
