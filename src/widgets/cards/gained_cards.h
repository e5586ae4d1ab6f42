#pragma once
#include "rules/towers/tower_types.h"

namespace Viza {

struct AddedKingTower;
struct AddedTower;

/// Cards of one kind that the player was given, among those that he owns now.
struct GainedCards {
  Rarity rarity{};
  int amount = 0, count = 0;    // given, and owned with them
  int spent = 0, nextCost = 0;  // by earlier upgrades, and by the next; 0: there is none

  bool IsNew() const { return amount == count; }
  int Towards() const { return count - spent; }
  bool IsUpgradable() const { return nextCost > 0 && Towards() >= nextCost; }
};

/// The player's record holds the cards already, and those that he will see only later: `hidden` of this kind.
GainedCards GainOf(const AddedTower& tower, int hidden = 0);
GainedCards GainOf(const AddedKingTower& king, int hidden = 0);

}  // namespace Viza
