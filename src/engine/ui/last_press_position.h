#pragma once
#include "engine/geometry.h"

namespace Engine {

/// The position of the last press with a finger or the mouse, in window pixels.
Vec2 LastPressPosition();

}  // namespace Engine
