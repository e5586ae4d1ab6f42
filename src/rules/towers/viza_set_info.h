#pragma once
#include <vector>

#include "rules/towers/tower_types.h"

namespace Viza {

/// The towers and the king of a deck, without their class levels.
struct VizaSetInfo {
  std::vector<VizaType> vizaTypes;
  KingTowerType kingTowerType{};
};

}  // namespace Viza
