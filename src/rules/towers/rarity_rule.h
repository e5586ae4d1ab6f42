#pragma once
#include <span>
#include <vector>

#include "rules/towers/tower_types.h"

namespace Viza {

struct ConstantsGeneral;
struct ConstantsTierUnlock;
struct InventoryViza;

/// How normal towers grow: cards and coins raise the class level, which adds critical damage. `count` is the
/// number of the tower's cards that the player has ever collected, including those spent on upgrades. Class
/// level 0 means that the tower isn't owned.
namespace RarityRule {

inline constexpr int BaseCriticalDamage = 120;  // percent, before any upgrade

/// Returns Common for `VizaType::None`.
Rarity GetRarity(VizaType vizaType);

bool IsMaxClassLevel(Rarity rarity, int classLevel);

// Cost and gain of the next upgrade. 0 if there is none or the tower isn't owned.
int GetNextCostCoin(Rarity rarity, int classLevel);
int GetNextCostViza(Rarity rarity, int classLevel);
int GetNextCriticalDamage(Rarity rarity, int classLevel);

// Cost and gain of `addLevel` upgrades in a row. 0 unless all of them are possible.
int GetQuickCostCoin(Rarity rarity, int classLevel, int addLevel);
int GetQuickCriticalDamage(Rarity rarity, int classLevel, int addLevel);

// Total cost and gain of reaching a class level, including the card that unlocks the tower.
int GetSpentCostCoin(Rarity rarity, int classLevel);
int GetSpentCostViza(Rarity rarity, int classLevel);
int GetCriticalDamage(Rarity rarity, int classLevel);

/// Returns the critical damage of a player who owns these towers, in percent.
int CalcCriticalDamage(const std::vector<InventoryViza>& towers);

/// Whether the cards suffice for the next upgrade.
bool IsUpgradable(Rarity rarity, int classLevel, int count);
/// How many upgrades in a row the cards and coins allow.
int GetUpgradableLevel(Rarity rarity, int classLevel, int count, int playerCoins);

/// The level that players see. It ends at 15 for every rarity.
int GetVizaLevel(Rarity rarity, int classLevel);

/// The trophy tier that opens a tower; 0 when it is open from the start.
int GetTierUnlock(std::span<const ConstantsTierUnlock> cardTierUnlocks, VizaType cardType);
/// The towers that a tier opens.
std::vector<VizaType> GetCardsUnlock(std::span<const ConstantsTierUnlock> cardTierUnlocks, int tier);
bool IsCardUnlocked(std::span<const ConstantsTierUnlock> cardTierUnlocks, VizaType cardType, int tier);
bool IsNewCard(std::span<const VizaType> newCardTypes, VizaType cardType);

// The towers with this rarity that can be random rewards, except those in `excludes`. The overload without
// `general` uses the current title data.
std::vector<VizaType> GetAllRarityCards(const ConstantsGeneral& general, Rarity rarity,
                                        std::span<const VizaType> excludes = {});
std::vector<VizaType> GetAllRarityCards(Rarity rarity, std::span<const VizaType> excludes = {});

}  // namespace RarityRule
}  // namespace Viza
