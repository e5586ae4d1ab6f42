#include "battle/ui/effects/effect_base.h"
#include "core/images/picture_names.h"
#include "engine/draw/sprite_renderer.h"
#include "rules/towers/skill_types.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// Shows the skill that a die has just used.
class LegendActiveSkillEffect : public EffectBase, public ICueEffect {
 public:
  void Play(const Cue& cue) override { SetSkill(static_cast<NormalTowerSkillType>(cue.number)); }
  void SetSkill(NormalTowerSkillType skill) {
    using enum NormalTowerSkillType;
    if (skill == None) return;
    const bool alwaysTriggers =
        skill == UnlimitedGrowth || skill == EquivalentSummon || skill == UnlimitedCombo;
    iconRenderer->sprite = PictureNames::InFolder("skill", skill);
    frameRenderer->sprite = alwaysTriggers ? "skill/frame2" : "skill/frame1";
  }

 private:
  Ref<SpriteRenderer> iconRenderer, frameRenderer;
  COMPONENT(LegendActiveSkillEffect, EffectBase, iconRenderer, frameRenderer)
};
REGISTER_COMPONENT(LegendActiveSkillEffect);

}  // namespace Viza
