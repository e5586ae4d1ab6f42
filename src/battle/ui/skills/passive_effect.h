#pragma once
#include "battle/core/passive_effect_params.h"
#include "battle/ui/effects/effect_base.h"

namespace Viza {

/// Base class of the effects that appear above a passive skill's button when the skill has acted.
class PassiveEffect : public EffectBase {
 public:
  virtual void SetEffect(const PassiveEffectParams& params) = 0;
  COMPONENT(PassiveEffect, EffectBase)
};

}  // namespace Viza
