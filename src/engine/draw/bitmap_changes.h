#pragma once
#include "engine/draw/bitmap.h"
#include "engine/draw/colour.h"

namespace Engine {

/// Smaller: each pixel is the mean of the area that falls into it.
Bitmap Shrink(const Bitmap& from, int width, int height);
/// Turned clockwise around its middle; as large as it then has to be.
Bitmap Turn(const Bitmap& from, float degrees);
/// Its colours multiplied; the alpha stays.
void Tint(Bitmap& bitmap, Colour colour);

}  // namespace Engine
