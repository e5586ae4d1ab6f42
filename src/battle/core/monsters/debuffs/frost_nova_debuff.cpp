#include "battle/core/monsters/debuff.h"
#include "rules/towers/king_skills.h"
#include "rules/towers/skill_helper.h"

namespace Viza {
namespace {

/// The slow effect of a king's wave of frost. The skill's data define its strength.
struct FrostNovaDebuff : SlowDebuff {
  float GetSlowEffect(const Monster&) const override {
    const auto data = KingSkills::All().find(skillType);
    if (data == KingSkills::All().end()) return 0;
    return SkillHelper::CalculateSkillValue(data->second, classLevel) / 100;
  }
};
const DebuffFactory::Registration<FrostNovaDebuff> s_frostNovaDebuff{DebuffTrait::FrostNova};

}  // namespace
}  // namespace Viza
