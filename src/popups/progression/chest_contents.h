#pragma once
#include <vector>

#include "rules/rewards/chest.h"
#include "widgets/goods/chest_info_item.h"

namespace Viza {

/// A row of a chest's contents. `towers` and `kings` list the possible kinds if they are known.
struct ChestContentRow {
  ChestContent content;
  std::vector<VizaType> towers;
  std::vector<KingTowerType> kings;
};

/// Returns the possible contents of a chest. Differences from `comparedWith` are marked.
std::vector<ChestContentRow> ContentsOf(const Chest& chest, const Chest* comparedWith = nullptr);

}  // namespace Viza
