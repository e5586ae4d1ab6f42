#include "battle/core/battle.h"
#include "battle/core/towers/skill_caster.h"
#include "battle/core/towers/tower_base.h"

namespace Viza {
namespace {

/// A king's skill that increases the damage of the side's dice for a while. This class only plays its sound
/// and animation. ISkillCaster::UpdateSkills applies the increase.
class EncourageTowerSkill : public SkillImpl {
  void OnApplied(ISkillCaster& caster) override {
    Battle& battle = caster.CastPlayer().battle;
    const TowerBase& tower = caster.CasterTower();
    battle.Show({.kind = Cue::Sound, .name = "KingSkillEncourage"});
    battle.Show(
        {.kind = Cue::Effect, .name = "Effect/EncourageTower", .at = tower.centre, .shownOn = &tower});
  }
};
const SkillFactory::Registration<EncourageTowerSkill> s_encourage{VimoSkill::EncourageTower};

}  // namespace
}  // namespace Viza
