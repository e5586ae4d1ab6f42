#pragma once
#include "engine/scene_object.h"

namespace Viza {

/// The position and size of an object, for hints that point at it.
struct FocusRect {
  Vec2 ViewportPosition;  // centre, as a fraction of the screen size from the lower left
  Vec2 SizeDelta;         // width and height in canvas units, without the object's scale
};

namespace GuidanceHelper {

/// Returns the position and size of an element. The offset is added to the position, in world units.
FocusRect GetFocusRect(const SceneObject& target, Vec2 offset = {});

}  // namespace GuidanceHelper
}  // namespace Viza
