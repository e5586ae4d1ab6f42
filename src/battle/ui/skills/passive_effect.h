#pragma once
#include "battle/core/passive_effect_params.h"
#include "battle/ui/effects/effect_base.h"

namespace Viza {

/// Base of what a passive skill shows above its button for a moment, when it has acted.
class PassiveEffect : public EffectBase {
 public:
  virtual void SetEffect(const PassiveEffectParams& params) = 0;
  COMPONENT(PassiveEffect, EffectBase)
};

}  // namespace Viza
