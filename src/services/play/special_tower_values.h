#pragma once
#include "rules/towers/tower_types.h"

namespace Viza {

/// The value of a special tower, which can't be judged by its own damage alone. Except for
/// `pointsPerMergedPip`, the unit is one pip of an average damage dealer.
struct SpecialTowerValue {
  VizaType type;
  double pipValue;             // the value of each pip on the board
  double dieValue = 0;         // an additional value of the die, for what it will become
  double mergeValue = 0;       // an additional value of merging this die into another
  int pointsPerMergedPip = 0;  // summon points for each pip that leaves the board
};

/// Returns null for towers whose value is their damage.
const SpecialTowerValue* FindSpecialTowerValue(VizaType type);

}  // namespace Viza
