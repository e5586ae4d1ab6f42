#include "rules/rewards/reward_records.h"

#include "rules/towers/rarity_rule.h"

namespace Viza {

int AddedResult::GetRarityTowerCount(Rarity rarity) const {
  int cards = 0;
  for (const AddedTower& tower : towers)
    if (RarityRule::GetRarity(tower.towerType) == rarity) cards += tower.amount;
  return cards;
}

}  // namespace Viza
