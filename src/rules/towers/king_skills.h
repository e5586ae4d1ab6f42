#pragma once
#include <map>
#include <vector>

#include "rules/towers/base_skill_data_asset.h"
#include "rules/towers/tower_types.h"

namespace Viza {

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

/// The skills of the king towers, from the title data.
namespace KingSkills {

/// Replaces the skills. Until the first call, those in the game's assets are used.
void Update(const SkillContent& content);

const std::map<VimoSkill, BaseSkillDataAsset>& All();
/// Returns null if the king has no skills.
const std::vector<VimoSkill>* FindByKing(KingTowerType king);

}  // namespace KingSkills
}  // namespace Viza
