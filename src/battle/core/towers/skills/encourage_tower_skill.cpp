#include "battle/core/battle.h"
#include "battle/core/towers/king_tower_base.h"

namespace Viza {
namespace {

/// All dice of the side hit harder for a while: its data say how much.
class EncourageTowerSkill : public SkillImpl {
  void OnApplied(KingTowerBase& caster) override {
    Battle& battle = caster.player->battle;
    battle.Show({.kind = Cue::Sound, .name = "KingSkillEncourage"});
    battle.Show({.kind = Cue::Effect, .name = "Effect/EncourageTower", .at = caster.place, .on = &caster});
  }
};
const SkillFactory::Entry<EncourageTowerSkill> s_encourage{VimoSkill::EncourageTower};

}  // namespace
}  // namespace Viza
