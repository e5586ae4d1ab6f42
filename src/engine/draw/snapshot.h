#pragma once
#include "engine/draw/bitmap.h"

namespace Engine {

/// Draws the current world in the size of its screen. Doesn't need a display.
Bitmap TakeSnapshot();

}  // namespace Engine
