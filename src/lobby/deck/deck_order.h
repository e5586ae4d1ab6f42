#pragma once
#include <string_view>
#include <vector>

#include "rules/towers/tower_records.h"

namespace Viza {

/// In which order the deck page lists the player's towers. Its button goes through them in this order.
DEFINE_ENUM(DeckOrder, HighestGrade, LowestGrade, HighestLevel, LowestLevel)

DeckOrder NextOf(DeckOrder order);
std::string_view TextOf(DeckOrder order);
/// Equal towers keep their places.
void Sort(std::vector<InventoryViza>& towers, DeckOrder order);

}  // namespace Viza
