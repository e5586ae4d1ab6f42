#pragma once
#include "rules/towers/skill_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// What the interface shows when a king's passive skill has acted.
struct PassiveEffectParams {
  KingTowerType KingTower{};
  VimoSkill Skill{};
  int Param1 = 0;  // the summon points that it has earned
  int Param2 = 0;
};

}  // namespace Viza
