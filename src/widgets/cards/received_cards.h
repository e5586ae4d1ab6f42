#pragma once
#include "rules/towers/tower_types.h"

namespace Viza {

struct AddedKingTower;
struct AddedTower;

/// Cards of one kind that the player has just received, and their progress towards the next upgrade.
struct ReceivedCards {
  Rarity rarity{};
  int receivedAmount = 0, totalCount = 0;  // received now, and received in total until now
  // `spentCount`: used so far, including the card that unlocked the tower or king. `nextUpgradeCost`: needed
  // for the next upgrade, or 0 if there is none.
  int spentCount = 0, nextUpgradeCost = 0;

  bool IsNew() const { return receivedAmount == totalCount; }
  int CountTowardsUpgrade() const { return totalCount - spentCount; }
  bool IsUpgradable() const { return nextUpgradeCost > 0 && CountTowardsUpgrade() >= nextUpgradeCost; }
};

/// Returns the received cards with their progress. The player's record must already include them.
/// `unseenCount` is the number of cards in the record that will be displayed later.
ReceivedCards ReceivedCardsOf(const AddedTower& tower, int unseenCount = 0);
ReceivedCards ReceivedCardsOf(const AddedKingTower& king, int unseenCount = 0);

}  // namespace Viza
