#pragma once
#include "engine/geometry.h"

namespace Engine {

/// The position where a finger or the mouse last came down, in window pixels.
Vec2 LastPress();

}  // namespace Engine
