#pragma once
#include "engine/geometry.h"

namespace Engine {

/// Where a finger or the mouse last came down, in pixels of the window.
Vec2 LastPress();

}  // namespace Engine
