#include "rules/towers/skill_helper.h"

#include "rules/random_number_gen.h"

namespace Viza {

float SkillHelper::CalculateSkillValue(const BaseSkillDataAsset& skill, int classLevel) {
  return skill.BaseValue + skill.ClassLevelPerValue * static_cast<float>(classLevel - 1);
}

float SkillHelper::CaclulateSkillCoolTime(const BaseSkillDataAsset& skill, int classLevel) {
  return skill.BaseCoolTime - static_cast<float>(classLevel - 1) * skill.ClassLevelPerCoolTime;
}

float SkillHelper::CaclulateSkillDuration(const BaseSkillDataAsset& skill, int classLevel) {
  return skill.BaseDuration + static_cast<float>(classLevel - 1) * skill.ClassLevelPerDuration;
}

bool SkillHelper::RollDoubleGain(const PassiveSkill& skill) {
  return skill.effectType == SkillEffectType::GainDoubleSPRate &&
         RandomNumberGen::NextDouble() <= skill.value / 100;
}

}  // namespace Viza
