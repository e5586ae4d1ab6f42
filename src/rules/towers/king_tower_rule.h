#pragma once
#include "rules/towers/tower_types.h"

/// How king towers grow: pieces and coins raise the class level. `count` is the number of all pieces ever
/// collected.
namespace Viza::KingTowerRule {

/// Every king tower grows like a common one.
constexpr Rarity GetRarity(KingTowerType) { return Rarity::Common; }

bool IsMaxClassLevel(Rarity rarity, int classLevel);

// The cost of the next class level. 0 if there is none or the tower isn't owned.
int GetNextCostCoin(Rarity rarity, int classLevel);
int GetNextCostTowerFraction(Rarity rarity, int classLevel);
/// Returns the number of pieces spent up to a class level.
int GetSpentCostTowerFraction(Rarity rarity, int classLevel);

/// Whether the pieces suffice for the next class level.
bool IsUpgradable(Rarity rarity, int classLevel, int count);

/// Converts the class level to a scale that ends at the same number for every rarity.
int GetKingLevel(Rarity rarity, int classLevel);

}  // namespace Viza::KingTowerRule
