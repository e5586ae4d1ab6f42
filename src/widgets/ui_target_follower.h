#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Slides towards its target, the faster the further it is.
class UITargetFollower : public Component {
 public:
  Ref<SceneObject> targetRectTransform;
  void OnLateFrame() override;

 protected:
  /// The object moves as if this part of it were to reach the target.
  void Follow(const SceneObject& anchor);
  float smoothSpeed = 5;  // the share of the way that it covers in a second, again and again
  COMPONENT(UITargetFollower, Component, targetRectTransform, smoothSpeed)
};

/// Slides until one of its parts, the anchor, lies on the target. Without an anchor it rests.
class UITargetFollowerAsAnchor : public UITargetFollower {
 public:
  Ref<SceneObject> anchorRectTransform;
  void OnLateFrame() override;
  COMPONENT(UITargetFollowerAsAnchor, UITargetFollower, anchorRectTransform)
};

}  // namespace Viza
