#include "widgets/rewards/effect_legend_back.h"

#include "rules/time_helper.h"

namespace Viza {

REGISTER_COMPONENT(EffectLegendBack);

void EffectLegendBack::SetRarity(Rarity rarity) {
  image->SetEnabled(rarity == Rarity::Legend);
  gradient->SetEnabled(rarity == Rarity::Legend);
}

void EffectLegendBack::OnFrame() {
  if (!playing || !gradient->IsEnabled()) return;
  gradient->Object().rotation = curve(TimeHelper::GetFxTimeRatio(fxTime));
  const float size = scaleCurve(TimeHelper::GetFxTimeRatio(fxScaleTime));
  Object().scale = {size, size};
}

}  // namespace Viza
