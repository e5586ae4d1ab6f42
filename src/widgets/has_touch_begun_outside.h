#pragma once
#include "core/objects/engine_extensions.h"
#include "engine/ui/input.h"
#include "engine/ui/selection.h"

namespace Viza {

/// Returns whether a touch has just begun, and has selected neither the object nor a part of it. Open menus
/// close then.
inline bool HasTouchBegunOutside(const SceneObject& object) {
  return CurrentInput().HasTouchBegan() && !EngineExtensions::IsWithin(Selection::Current(), object);
}

}  // namespace Viza
