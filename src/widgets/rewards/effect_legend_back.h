#pragma once
#include "engine/draw/image.h"
#include "engine/motion/curve.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// The rotating and pulsating light behind something legendary.
class EffectLegendBack : public Component {
 public:
  Curve curve, scaleCurve;  // rotation in degrees over fxTime, and scale over fxScaleTime
  float fxTime = 3, fxScaleTime = 2;
  bool playing = true;

  void SetRarity(Rarity rarity);
  void OnFrame() override;

 private:
  Ref<Image> image, gradient;  // the glow, and the rotating rays
  COMPONENT(EffectLegendBack, Component, image, gradient, curve, scaleCurve, fxTime, fxScaleTime, playing)
};

}  // namespace Viza
