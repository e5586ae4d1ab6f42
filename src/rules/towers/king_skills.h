#pragma once
#include <map>
#include <vector>

#include "rules/towers/base_skill_data_asset.h"
#include "rules/towers/tower_types.h"

/// The skills of the king towers, as content/skills.json tells them.
namespace Viza::KingSkills {

const std::map<VimoSkill, BaseSkillDataAsset>& All();
/// Null when the king has none.
const std::vector<VimoSkill>* Of(KingTowerType king);

}  // namespace Viza::KingSkills
