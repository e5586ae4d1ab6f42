#pragma once
#include "battle/ui/skills/passive_effect.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shows the summon points that a passive skill has earned.
class GainSPEffect : public PassiveEffect {
 public:
  void SetEffect(const PassiveEffectParams& params) override;
  void Preview() { SetEffect({.Skill = VimoSkill::DoubleSP, .Param1 = 12}); }

 private:
  Ref<Label> text;
  Ref<Animator> animator;
  COMPONENT(GainSPEffect, PassiveEffect, text, animator, Preview)
};

}  // namespace Viza
