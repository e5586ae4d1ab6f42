#include "battle/core/towers/skill_impl.h"

#include "core/components/skill_data_container.h"
#include "rules/towers/skill_helper.h"

namespace Viza {

std::unique_ptr<SkillImpl> SkillImpl::CreateSkill(const BaseSkillDataAsset& skillData, int classLevel) {
  auto skill = SkillFactory::CreateInstance(skillData.Skill);
  if (!skill) skill = std::make_unique<SkillImpl>();
  skill->data = skillData;
  skill->SkillValue = SkillHelper::CalculateSkillValue(skillData, classLevel);
  skill->SkillCoolTime = SkillHelper::CaclulateSkillCoolTime(skillData, classLevel);
  skill->SkillDuration = SkillHelper::CaclulateSkillDuration(skillData, classLevel);
  return skill;
}

std::vector<std::unique_ptr<SkillImpl>> SkillImpl::CreateKingTowerSkills(KingTowerType king, int classLevel) {
  std::vector<std::unique_ptr<SkillImpl>> made;
  const SkillDataContainer* container = SkillDataContainer::instance();
  const std::vector<VimoSkill>* skills = container ? container->GetKingTowerSkill(king) : nullptr;
  if (!skills) return made;
  for (const VimoSkill skill : *skills) {
    const auto data = container->SkillDictionary().find(skill);
    if (data != container->SkillDictionary().end()) made.push_back(CreateSkill(data->second, classLevel));
  }
  return made;
}

}  // namespace Viza
