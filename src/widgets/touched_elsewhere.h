#pragma once
#include "core/objects/engine_extensions.h"
#include "engine/ui/input.h"
#include "engine/ui/selection.h"

namespace Viza {

/// A finger has come down outside of the object: what has folded out there closes.
inline bool TouchedElsewhere(const SceneObject& object) {
  return CurrentInput().TouchBegan() && !EngineExtensions::IsWithin(Selection::Current(), object);
}

}  // namespace Viza
