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

/// The skills that there are, and which king has which.
struct SkillContent {
  std::vector<BaseSkillDataAsset> skillList;
  std::vector<KingWithSkill> kingWithSkills;
};
BOOST_DESCRIBE_STRUCT(SkillContent, (), (skillList, kingWithSkills))

/// The skills of the king towers, as the title data tell them.
namespace KingSkills {

/// Before that, those that came with the game are known.
void Update(const SkillContent& content);

const std::map<VimoSkill, BaseSkillDataAsset>& All();
/// Null when the king has none.
const std::vector<VimoSkill>* Of(KingTowerType king);

}  // namespace KingSkills
}  // namespace Viza
