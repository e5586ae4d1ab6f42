#include "battle/core/towers/skill_impl.h"

namespace Viza {
namespace {

/// Doubles the summon points of a kill now and then. Nobody casts it: SkillHelper asks its chance.
class DoubleSPSkill : public SkillImpl {};
const SkillFactory::Entry<DoubleSPSkill> s_doubleSP{VimoSkill::DoubleSP};

}  // namespace
}  // namespace Viza
