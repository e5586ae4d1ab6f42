#pragma once
#include "rules/towers/tower_types.h"

/// How king towers grow: their pieces and coins raise the class level. A count is of all pieces ever
/// collected.
namespace Viza::KingTowerRule {

/// Every king tower grows like a common one.
constexpr Rarity GetRarity(KingTowerType) { return Rarity::Common; }

bool IsMaxClassLevel(Rarity rarity, int classLevel);

// What the next class level costs; 0 when there is none, or the tower is not owned.
int GetNextCostCoin(Rarity rarity, int classLevel);
int GetNextCostTowerFraction(Rarity rarity, int classLevel);
/// The pieces that went into a class level.
int GetSpentCostTowerFraction(Rarity rarity, int classLevel);

/// Whether the pieces suffice for the next class level.
bool IsUpgradable(Rarity rarity, int classLevel, int count);

/// The class level on a scale that ends at the same number for every rarity.
int GetKingLevel(Rarity rarity, int classLevel);

}  // namespace Viza::KingTowerRule
