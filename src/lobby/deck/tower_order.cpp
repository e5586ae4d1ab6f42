#include "lobby/deck/tower_order.h"

#include <algorithm>

#include "rules/towers/rarity_rule.h"
#include "texts/towers.h"

namespace Viza {

TowerOrder NextOf(TowerOrder order) {
  return order == TowerOrder::LowestLevel ? TowerOrder::HighestGrade
                                          : static_cast<TowerOrder>(static_cast<int>(order) + 1);
}

std::string_view TextOf(TowerOrder order) {
  switch (order) {
    case TowerOrder::HighestGrade:
      return Texts::orderGrade1();
    case TowerOrder::LowestGrade:
      return Texts::orderGrade2();
    case TowerOrder::HighestLevel:
      return Texts::orderClass1();
    case TowerOrder::LowestLevel:
      return Texts::orderClass2();
  }
  return {};
}

void Sort(std::vector<InventoryViza>& towers, TowerOrder order) {
  const bool isByLevel = order == TowerOrder::HighestLevel || order == TowerOrder::LowestLevel;
  const bool isDescending = order == TowerOrder::HighestGrade || order == TowerOrder::HighestLevel;
  std::ranges::stable_sort(towers, {}, [=](const InventoryViza& tower) {
    const Rarity rarity = RarityRule::GetRarity(tower.VizaType);
    const int key = isByLevel ? RarityRule::GetVizaLevel(rarity, tower.ClassLevel) : static_cast<int>(rarity);
    return isDescending ? -key : key;
  });
}

}  // namespace Viza
