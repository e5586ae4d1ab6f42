#pragma once
#include "engine/component_type.h"

namespace Viza {

/// A marker with a leg that ends at its target. The leg has a knee if the target isn't directly above or
/// below the marker.
class LeggedPin : public Component {
 public:
  void SetTarget(Vec2 world);

 private:
  static void Stretch(SceneObject& bone, Vec2 from, Vec2 to);
  Ref<SceneObject> thigh, leg;  // bars that rotate around their upper ends
  COMPONENT(LeggedPin, Component, thigh, leg)
};

}  // namespace Viza
