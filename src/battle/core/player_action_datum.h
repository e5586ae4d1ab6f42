#pragma once
#include <string>
#include <vector>

#include "engine/describe.h"
#include "rules/battles/field_position.h"
#include "rules/towers/tower_types.h"

namespace Viza {

DEFINE_ENUM(PlayerActionType, Summon, PowerUp, Merge, UseActiveSkill, UsePassiveSkill)

/// An action of a player, recorded for the play service.
struct PlayerActionDatum {
  int actGameTime = 0;  // milliseconds since the battle's start
  PlayerActionType type{};
  int cost = 0;
  VizaType vizaType{};
  std::vector<FieldPosition> coords;  // for a merge: the positions of the dragged die and of its target
  std::string skillType;
};

}  // namespace Viza
