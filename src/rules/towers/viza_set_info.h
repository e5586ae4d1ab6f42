#pragma once
#include <vector>

#include "rules/towers/tower_types.h"

namespace Viza {

/// A deck as the interface shows it.
struct VizaSetInfo {
  std::vector<VizaType> vizaTypes;
  KingTowerType kingTowerType{};
};

}  // namespace Viza
