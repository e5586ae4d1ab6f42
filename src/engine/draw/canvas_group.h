#pragma once
#include "engine/component_type.h"

namespace Engine {

/// Fades or locks its object and everything below it. The alphas of nested groups are multiplied, and one
/// locked group locks all controls inside it.
///
/// The class is final because that makes Get<CanvasGroup>() fast: controls call it for the objects above them
/// whenever they are drawn.
class CanvasGroup final : public Component {
 public:
  float alpha = 1;
  bool interactable = true;
  bool blocksTouches = true;

  /// Returns false if the object is locked by an enabled group.
  static bool IsInteractable(const SceneObject& object);
  COMPONENT(CanvasGroup, Component, alpha, interactable, blocksTouches)
};

}  // namespace Engine
