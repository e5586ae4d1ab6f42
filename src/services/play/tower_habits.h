#pragma once
#include "rules/towers/tower_types.h"

namespace Viza {

/// How a good player uses a kind whose own damage doesn't tell all. Measured in pips of an average dealer.
struct TowerHabit {
  VizaType type;
  double pip;         // what one is worth where it stands
  double die = 0;     // the whole die besides, for what will become of it
  double merged = 0;  // what merging it away brings besides the new die
  int points = 0;     // summon points for each pip that leaves the board
};

/// Null for kinds that are worth their damage.
const TowerHabit* HabitOf(VizaType type);

}  // namespace Viza
