#pragma once
#include "engine/draw/image.h"
#include "engine/motion/curve.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// The light that turns and breathes behind something legendary.
class EffectLegendBack : public Component {
 public:
  Curve curve, scaleCurve;  // degrees, and size, at a share of the time
  float fxTime = 3, fxScaleTime = 2;
  bool playing = true;

  void SetRarity(Rarity rarity);
  void OnFrame() override;

 private:
  Ref<Image> image, gradient;  // the glow, and the rays on it that turn
  COMPONENT(EffectLegendBack, Component, image, gradient, curve, scaleCurve, fxTime, fxScaleTime, playing)
};

}  // namespace Viza
