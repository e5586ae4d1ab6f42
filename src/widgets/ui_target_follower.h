#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Moves towards its target, and slows down on the way.
class UITargetFollower : public Component {
 public:
  Ref<SceneObject> targetRectTransform;
  void OnLateFrame() override;

 protected:
  /// Moves the object a bit, so that `anchor` gets closer to the target.
  void Follow(const SceneObject& anchor);
  float smoothSpeed = 5;  // distance per second, as a multiple of the remaining distance
  COMPONENT(UITargetFollower, Component, targetRectTransform, smoothSpeed)
};

/// Moves until one of its parts, the anchor, has reached the target. Doesn't move without an anchor.
class UITargetFollowerAsAnchor : public UITargetFollower {
 public:
  Ref<SceneObject> anchorRectTransform;
  void OnLateFrame() override;
  COMPONENT(UITargetFollowerAsAnchor, UITargetFollower, anchorRectTransform)
};

}  // namespace Viza
