#pragma once
#include <algorithm>
#include <vector>

namespace Viza {

/// The class level of a player's tower or king tower; 1 if the player doesn't own it. `kind` is the member
/// that contains its kind: ClassLevelOf(towers, &InventoryViza::VizaType, VizaType::Fire).
template <class Tower, class Member, class Kind>
int ClassLevelOf(const std::vector<Tower>& owned, Member kindMember, Kind kind) {
  const auto tower = std::ranges::find(owned, kind, kindMember);
  return tower == owned.end() ? 1 : tower->ClassLevel;
}

}  // namespace Viza
