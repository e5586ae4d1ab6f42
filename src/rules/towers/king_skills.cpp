#include "rules/towers/king_skills.h"

#include "engine/device/assets.h"
#include "engine/strict_json.h"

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
    const std::string file = "content/skills.json";
    const auto content = ReadStrictly<SkillContent>(ReadAsset(file).value_or(""), file);
    for (const BaseSkillDataAsset& skill : content.skillList) all.emplace(skill.Skill, skill);
    for (const KingWithSkill& king : content.kingWithSkills) ofKings.emplace(king.KingTowerType, king.Skills);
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
