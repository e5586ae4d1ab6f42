#pragma once
#include "engine/draw/bitmap.h"

namespace Engine {

/// Draws the current world as it stands, as large as its screen. Needs no display.
Bitmap TakeSnapshot();

}  // namespace Engine
