#pragma once
#include "engine/component_type.h"

namespace Engine {

/// Fades or locks everything below it. Alphas multiply; one "no" above is enough.
///
/// Each control looks for groups above it, in each frame: a final class is told from others at a glance.
class CanvasGroup final : public Component {
 public:
  float alpha = 1;
  bool interactable = true;
  bool blocksTouches = true;

  /// No enabled group at the object or above it locks it.
  static bool InteractableAt(const SceneObject& object);
  COMPONENT(CanvasGroup, Component, alpha, interactable, blocksTouches)
};

}  // namespace Engine
