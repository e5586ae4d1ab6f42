#include "rules/towers/king_skills.h"

#include "engine/device/assets.h"
#include "engine/json.h"
#include "engine/world.h"

namespace Viza {
namespace {

struct Skills {
  std::map<VimoSkill, BaseSkillDataAsset> all;
  std::map<KingTowerType, std::vector<VimoSkill>> byKing;

  explicit Skills(const SkillContent& content) {
    for (const BaseSkillDataAsset& skill : content.skillList) all.emplace(skill.Skill, skill);
    for (const KingWithSkill& king : content.kingWithSkills) byKing.emplace(king.KingTowerType, king.Skills);
  }
  Skills() : Skills(ReadDefaultContent()) {}
  static const SkillContent& ReadDefaultContent() {
    static const auto content =
        ReadJson<SkillContent>(ReadAsset("content/titledata/skills.json").value_or(""))
            .value_or(SkillContent());
    return content;
  }
};
const PerWorld<Skills> s_skills;

}  // namespace

void KingSkills::Update(const SkillContent& content) { s_skills.Get() = Skills(content); }

const std::map<VimoSkill, BaseSkillDataAsset>& KingSkills::All() { return s_skills->all; }

const std::vector<VimoSkill>* KingSkills::FindByKing(KingTowerType king) {
  const auto& skillsByKing = s_skills->byKing;
  const auto found = skillsByKing.find(king);
  return found == skillsByKing.end() ? nullptr : &found->second;
}

}  // namespace Viza
