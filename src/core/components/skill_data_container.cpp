#include "core/components/skill_data_container.h"

#include <stdexcept>

#include "engine/device/assets.h"
#include "engine/json.h"

namespace Viza {

REGISTER_COMPONENT(SkillDataContainer);

namespace {
struct SkillContent {
  std::vector<BaseSkillDataAsset> skillList;
  std::vector<SkillDataContainer::KingWithSkill> kingWithSkills;
};
BOOST_DESCRIBE_STRUCT(SkillContent, (), (skillList, kingWithSkills))
}  // namespace

void SkillDataContainer::Initialize() {
  LazySingletonLoader::Initialize();
  const auto content = ReadJson<SkillContent>(ReadAsset("content/skills.json").value_or(""));
  if (!content) throw std::runtime_error("content/skills.json is missing or damaged");
  for (const BaseSkillDataAsset& skill : content->skillList) skillDictionary.emplace(skill.Skill, skill);
  for (const KingWithSkill& king : content->kingWithSkills)
    kingTowerToSkillMap.emplace(king.KingTowerType, king.Skills);
}

const std::vector<VimoSkill>* SkillDataContainer::GetKingTowerSkill(KingTowerType king) const {
  const auto found = kingTowerToSkillMap.find(king);
  return found == kingTowerToSkillMap.end() ? nullptr : &found->second;
}

std::span<const VimoSkill> SkillDataContainer::SkillsOf(KingTowerType king) {
  const SkillDataContainer* container = instance();
  const std::vector<VimoSkill>* skills = container ? container->GetKingTowerSkill(king) : nullptr;
  return skills ? std::span(*skills) : std::span<const VimoSkill>();
}

}  // namespace Viza
