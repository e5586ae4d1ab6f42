#pragma once
#include "battle/core/passive_effect_params.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// The summon points that a passive skill has earned, for a moment above its button.
class GainSPEffect : public Component {
 public:
  void SetEffect(const PassiveEffectParams& params);
  void Remove() { Object().SetActive(false); }  // called by its animation
  void Preview() { SetEffect({.Skill = VimoSkill::DoubleSP, .Param1 = 12}); }

 private:
  Ref<Label> text;
  Ref<Animator> animator;
  COMPONENT(GainSPEffect, Component, text, animator, Remove, Preview)
};

}  // namespace Viza
