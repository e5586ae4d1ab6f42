#pragma once
#include "engine/scene_object.h"

namespace Viza {

/// Where an element of the interface stands, for whoever points at it.
struct FocusRect {
  Vec2 ViewportPosition;  // of its centre, as shares of the screen from the lower left
  Vec2 SizeDelta;         // its own width and height
};

namespace GuidanceHelper {

/// The offset is in world units.
FocusRect GetFocusRect(const SceneObject& target, Vec2 offset = {});

}  // namespace GuidanceHelper
}  // namespace Viza
