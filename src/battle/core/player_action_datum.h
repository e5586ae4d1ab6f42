#pragma once
#include <string>
#include <vector>

#include "rules/battles/field_position.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// One thing that a player did, for whoever studies how a battle went.
struct PlayerActionDatum {
  int actGameTime = 0;  // milliseconds since the battle's start
  std::string type;     // "Summon", "PowerUp", "Merge", "UseActiveSkill" or "UsePassiveSkill"
  int cost = 0;
  VizaType vizaType{};
  std::vector<FieldPosition> coords;  // of a merge: the dragged die's and the target's
  std::string skillType;
};

}  // namespace Viza
