#pragma once
#include <functional>

#include "player/backend/callbacks.h"
#include "rules/towers/tower_types.h"

/// Raises the class level of a tower or king. `coins` is the price that was displayed to the player. After a
/// success, the caller displays the new level and updates PlayerCache.
namespace Viza::DeckComponent {

using OnUpgrade = std::function<void()>;

void UpgradeKingTower(KingTowerType kingType, int coins, OnUpgrade onUpgrade, ErrorAction onError = {});
void UpgradeNormalTower(VizaType towerType, int coins, OnUpgrade onUpgrade, ErrorAction onError = {});
void UpgradeQuickNormalTower(VizaType towerType, int addLevel, int coins, OnUpgrade onUpgrade,
                             ErrorAction onError = {});

}  // namespace Viza::DeckComponent
