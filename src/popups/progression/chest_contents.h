#pragma once
#include <vector>

#include "rules/rewards/chest.h"
#include "widgets/goods/chest_info_item.h"

namespace Viza {

/// A row of a chest's contents, with those of its towers or kings that are certain.
struct ChestContentRow {
  ChestContent content;
  std::vector<VizaType> towers;
  std::vector<KingTowerType> kings;
};

/// What a chest can hold, row by row. Compared with a poorer chest, the rows tell what has become better.
std::vector<ChestContentRow> ContentsOf(const Chest& chest, const Chest* comparedWith = nullptr);

}  // namespace Viza
