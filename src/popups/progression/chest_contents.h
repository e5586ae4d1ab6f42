#pragma once
#include <vector>

#include "rules/rewards/chest.h"
#include "widgets/goods/chest_info_item.h"

namespace Viza {

/// A row in the list of a chest's cards. `towers` and `kings` list the kinds that the row's info button
/// shows. If both are empty, the row has no button.
struct ChestContentRow {
  ChestContent content;
  std::vector<VizaType> towers;
  std::vector<KingTowerType> kings;
};

/// Returns the cards that a chest may contain, without its coins and diamonds. Differences from
/// `comparedWith` are marked.
std::vector<ChestContentRow> CardRowsOf(const Chest& chest, const Chest* comparedWith = nullptr);

}  // namespace Viza
