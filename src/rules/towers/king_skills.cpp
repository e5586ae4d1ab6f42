#include "rules/towers/king_skills.h"

#include <stdexcept>

#include "engine/device/assets.h"
#include "engine/json.h"

namespace Viza {
namespace {

struct KingWithSkill {
  Viza::KingTowerType KingTowerType{};
  std::vector<VimoSkill> Skills;
};
BOOST_DESCRIBE_STRUCT(KingWithSkill, (), (KingTowerType, Skills))

struct SkillContent {
  std::vector<BaseSkillDataAsset> skillList;
  std::vector<KingWithSkill> kingWithSkills;
};
BOOST_DESCRIBE_STRUCT(SkillContent, (), (skillList, kingWithSkills))

struct Skills {
  std::map<VimoSkill, BaseSkillDataAsset> all;
  std::map<KingTowerType, std::vector<VimoSkill>> ofKings;

  Skills() {
    const auto content = ReadJson<SkillContent>(ReadAsset("content/skills.json").value_or(""));
    if (!content) throw std::runtime_error("content/skills.json is missing or damaged");
    for (const BaseSkillDataAsset& skill : content->skillList) all.emplace(skill.Skill, skill);
    for (const KingWithSkill& king : content->kingWithSkills)
      ofKings.emplace(king.KingTowerType, king.Skills);
  }
  static const Skills& Read() {
    static const Skills skills;  // the same for all worlds
    return skills;
  }
};

}  // namespace

const std::map<VimoSkill, BaseSkillDataAsset>& KingSkills::All() { return Skills::Read().all; }

const std::vector<VimoSkill>* KingSkills::Of(KingTowerType king) {
  const auto& ofKings = Skills::Read().ofKings;
  const auto found = ofKings.find(king);
  return found == ofKings.end() ? nullptr : &found->second;
}

}  // namespace Viza
