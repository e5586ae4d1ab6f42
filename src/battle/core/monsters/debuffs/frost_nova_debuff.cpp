#include "battle/core/monsters/debuff.h"
#include "core/components/skill_data_container.h"
#include "rules/towers/skill_helper.h"

namespace Viza {
namespace {

/// What a king's wave of frost leaves behind, as strong as the skill's data say.
struct FrostNovaDebuff : SlowDebuff {
  float GetSlowEffect(const Monster&) const override {
    const SkillDataContainer* container = SkillDataContainer::instance();
    if (!container) return 0;
    const auto data = container->SkillDictionary().find(static_cast<VimoSkill>(skillType));
    if (data == container->SkillDictionary().end()) return 0;
    return SkillHelper::CalculateSkillValue(data->second, classLevel) / 100;
  }
};
const DebuffFactory::Entry<FrostNovaDebuff> s_frostNova{DebuffTrait::FrostNova};

}  // namespace
}  // namespace Viza
