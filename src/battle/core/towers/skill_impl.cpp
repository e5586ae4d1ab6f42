#include "battle/core/towers/skill_impl.h"

#include "rules/towers/king_skills.h"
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
  if (const std::vector<VimoSkill>* skills = KingSkills::FindByKing(king))
    for (const VimoSkill skill : *skills) {
      const auto data = KingSkills::All().find(skill);
      if (data != KingSkills::All().end()) made.push_back(CreateSkill(data->second, classLevel));
    }
  return made;
}

}  // namespace Viza
