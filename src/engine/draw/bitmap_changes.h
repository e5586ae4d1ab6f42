#pragma once
#include <SDL_rect.h>

#include "engine/draw/bitmap.h"
#include "engine/draw/colour.h"

namespace Engine {

/// Fills a part of a picture with a part of another. Smaller, each pixel is the mean of the area that falls
/// into it; larger, it lies between its neighbours.
void Stretch(const Bitmap& from, const SDL_Rect& source, Bitmap& to, const SDL_Rect& target);
/// Turned clockwise around its middle; as large as it then has to be.
Bitmap Turn(const Bitmap& from, float degrees);
/// Each pixel multiplied.
void Tint(Bitmap& bitmap, Colour colour);

}  // namespace Engine
