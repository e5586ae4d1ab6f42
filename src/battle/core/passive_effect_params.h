#pragma once
#include "rules/towers/skill_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// What the UI needs to show that a king's passive skill has taken effect.
struct PassiveEffectParams {
  KingTowerType KingTower{};
  VimoSkill Skill{};
  int Param1 = 0;  // summon points gained by the skill
  int Param2 = 0;
};

}  // namespace Viza
