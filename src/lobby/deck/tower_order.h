#pragma once
#include <string_view>
#include <vector>

#include "rules/towers/tower_records.h"

namespace Viza {

/// The order of the player's towers on the deck page. A button on the page switches through these values.
DEFINE_ENUM(TowerOrder, HighestGrade, LowestGrade, HighestLevel, LowestLevel)

TowerOrder NextOf(TowerOrder order);
std::string_view TextOf(TowerOrder order);
/// Sorts the towers. The sort is stable.
void Sort(std::vector<InventoryViza>& towers, TowerOrder order);

}  // namespace Viza
