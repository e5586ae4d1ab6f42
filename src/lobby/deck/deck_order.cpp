#include "lobby/deck/deck_order.h"

#include <algorithm>

#include "rules/towers/rarity_rule.h"
#include "texts/towers.h"

namespace Viza {

DeckOrder NextOf(DeckOrder order) {
  return order == DeckOrder::LowestLevel ? DeckOrder::HighestGrade
                                         : static_cast<DeckOrder>(static_cast<int>(order) + 1);
}

std::string_view TextOf(DeckOrder order) {
  switch (order) {
    case DeckOrder::HighestGrade:
      return Texts::orderGrade1();
    case DeckOrder::LowestGrade:
      return Texts::orderGrade2();
    case DeckOrder::HighestLevel:
      return Texts::orderClass1();
    case DeckOrder::LowestLevel:
      return Texts::orderClass2();
  }
  return {};
}

void Sort(std::vector<InventoryViza>& towers, DeckOrder order) {
  const bool isByLevel = order == DeckOrder::HighestLevel || order == DeckOrder::LowestLevel;
  const bool isFalling = order == DeckOrder::HighestGrade || order == DeckOrder::HighestLevel;
  std::ranges::stable_sort(towers, {}, [=](const InventoryViza& tower) {
    const Rarity rarity = RarityRule::GetRarity(tower.VizaType);
    const int key = isByLevel ? RarityRule::GetVizaLevel(rarity, tower.ClassLevel) : static_cast<int>(rarity);
    return isFalling ? -key : key;
  });
}

}  // namespace Viza
