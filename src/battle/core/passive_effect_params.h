#pragma once
#include "rules/towers/skill_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// Describes a king's passive skill that has just taken effect, so that the UI can show it.
struct PassiveEffectParams {
  KingTowerType KingTower{};
  VimoSkill Skill{};
  int Param1 = 0;  // summon points gained by the skill
  int Param2 = 0;
};

}  // namespace Viza
