#pragma once
#include "engine/component_type.h"

namespace Engine {

/// Fades or locks everything below it. Alphas multiply; one "no" above is enough.
class CanvasGroup : public Component {
 public:
  float alpha = 1;
  bool interactable = true;
  bool blocksTouches = true;

  static float AlphaAt(const SceneObject& object);
  static bool InteractableAt(const SceneObject& object);
  static bool BlocksTouchesAt(const SceneObject& object);
  COMPONENT(CanvasGroup, Component, alpha, interactable, blocksTouches)
};

}  // namespace Engine
