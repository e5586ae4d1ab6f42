#pragma once
#include "engine/draw/bitmap.h"

namespace Engine {

/// Returns a picture of the current world, in the size of its screen. Doesn't need a display.
Bitmap DrawSnapshot();

}  // namespace Engine
