#include "battle/core/towers/skill_impl.h"

namespace Viza {
namespace {

/// Sometimes doubles the summon points for a kill. This is a passive skill, which SkillHelper applies.
class DoubleSPSkill : public SkillImpl {};
const SkillFactory::Registration<DoubleSPSkill> s_doubleSP{VimoSkill::DoubleSP};

}  // namespace
}  // namespace Viza
