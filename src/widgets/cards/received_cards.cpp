/*
 * Works out the progress of a received reward from the player's record, which already counts it,
 * and from the costs for its rarity and level.
 */
#include "widgets/cards/received_cards.h"

#include <algorithm>

#include "player/player_data.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/king_tower_rule.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

ReceivedCards ReceivedCardsOf(const AddedTower& tower, int unseenCount) {
  const InventoryViza owned = PlayerData::instance().GetTower(tower.towerType);
  const Rarity rarity = RarityRule::GetRarity(tower.towerType);
  // With 12 cards in the record, 4 of them unseen and 3 received now, the total is 12 - 4 = 8. It
  // can't fall below the received amount, and at that limit the cards count as new.
  return {.rarity = rarity,
          .receivedAmount = tower.amount,
          .totalCount = std::max(owned.Count - unseenCount, tower.amount),
          .spentCount = RarityRule::GetSpentCostViza(rarity, owned.ClassLevel),
          .nextUpgradeCost = RarityRule::GetNextCostViza(rarity, owned.ClassLevel)};
}

ReceivedCards ReceivedCardsOf(const AddedKingTower& king, int unseenCount) {
  // A king without a record counts as level 1 with no cards, so the total becomes the received
  // amount.
  const auto owned =
      PlayerData::instance().GetKing(king.kingTowerType).value_or(InventoryKingTower{{{}, 1}, 0});
  const Rarity rarity = KingTowerRule::GetRarity(king.kingTowerType);
  return {.rarity = rarity,
          .receivedAmount = king.amount,
          .totalCount = std::max(owned.Count - unseenCount, king.amount),
          .spentCount = KingTowerRule::GetSpentCostTowerFraction(rarity, owned.ClassLevel),
          .nextUpgradeCost = KingTowerRule::GetNextCostTowerFraction(rarity, owned.ClassLevel)};
}

}  // namespace Viza
