#pragma once
#include "engine/component_type.h"

namespace Viza {

/// A marker with a leg that ends at its target. Beyond the marker's sides the leg has a knee.
class LeggedPin : public Component {
 public:
  void SetTarget(Vec2 world);

 private:
  static void Stretch(SceneObject& bone, Vec2 from, Vec2 to);
  Ref<SceneObject> thigh, leg;  // bars as wide as their rectangles, hanging from their upper ends
  COMPONENT(LeggedPin, Component, thigh, leg)
};

}  // namespace Viza
