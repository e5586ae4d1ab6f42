#pragma once
#include "engine/scene_object.h"
#include "engine/ui/input.h"
#include "engine/ui/selection.h"

namespace Viza {

/// A finger has come down outside of the object: what has folded out there closes.
inline bool TouchedElsewhere(const SceneObject& object) {
  if (!CurrentInput().TouchBegan()) return false;
  const SceneObject* touched = Selection::Current();
  while (touched && touched != &object) touched = touched->Parent();
  return !touched;
}

}  // namespace Viza
