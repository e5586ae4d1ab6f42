#pragma once
#include "engine/component_type.h"

namespace Viza {

/// A marker with a leg that ends at its target. The leg bends at a knee if the target is below the marker and
/// to its left or right.
class LeggedPin : public Component {
 public:
  void SetTarget(Vec2 world);

 private:
  static void Stretch(SceneObject& bone, Vec2 from, Vec2 to);
  Ref<SceneObject> thigh, leg;  // bars that rotate around their upper ends
  COMPONENT(LeggedPin, Component, thigh, leg)
};

}  // namespace Viza
