#pragma once
#include "engine/ui/layout.h"

namespace Viza {

/// Sets the mode of an AspectRatioFitter, depending on whether a rectangle is narrow or wide.
class ConditionalAspect : public Component {
 public:
  float ratio = 1;  // width / height from which the rectangle is wide
  AspectMode aspectModeBelowRatio{}, aspectModeAboveRatio{};

  void OnCreated() override { UpdateAspectMode(); }
  void OnFrame() override { UpdateAspectMode(); }

 private:
  void UpdateAspectMode();

  Ref<SceneObject> rect;  // the rectangle to measure
  Ref<AspectRatioFitter> aspectRatioFitter;
  COMPONENT(ConditionalAspect, Component, ratio, aspectModeBelowRatio, aspectModeAboveRatio, rect,
            aspectRatioFitter)
};

}  // namespace Viza
