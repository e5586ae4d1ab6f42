#pragma once
#include "engine/ui/layout.h"

namespace Viza {

/// Fits a picture in one way into a narrow rectangle and in another into a wide one.
class ConditionalAspect : public Component {
 public:
  float ratio = 1;  // width / height at which a rectangle is wide
  AspectMode aspectModeBelowRatio{}, aspectModeAboveRatio{};

  void OnCreated() override { Choose(); }
  void OnFrame() override { Choose(); }

 private:
  void Choose();

  Ref<SceneObject> rect;  // the rectangle measured
  Ref<AspectRatioFitter> aspectRatioFitter;
  COMPONENT(ConditionalAspect, Component, ratio, aspectModeBelowRatio, aspectModeAboveRatio, rect,
            aspectRatioFitter)
};

}  // namespace Viza
