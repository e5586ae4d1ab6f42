#include "rules/towers/king_skills.h"

#include "engine/device/assets.h"
#include "engine/json.h"
#include "engine/world.h"

namespace Viza {
namespace {

struct Skills {
  std::map<VimoSkill, BaseSkillDataAsset> all;
  std::map<KingTowerType, std::vector<VimoSkill>> ofKings;

  explicit Skills(const SkillContent& content) {
    for (const BaseSkillDataAsset& skill : content.skillList) all.emplace(skill.Skill, skill);
    for (const KingWithSkill& king : content.kingWithSkills) ofKings.emplace(king.KingTowerType, king.Skills);
  }
  Skills() : Skills(OfThisGame()) {}
  static const SkillContent& OfThisGame() {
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

const std::vector<VimoSkill>* KingSkills::Of(KingTowerType king) {
  const auto& ofKings = s_skills->ofKings;
  const auto found = ofKings.find(king);
  return found == ofKings.end() ? nullptr : &found->second;
}

}  // namespace Viza
