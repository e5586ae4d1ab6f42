#pragma once
#include <functional>

#include "player/backend/callbacks.h"
#include "rules/towers/tower_types.h"

/// Raises towers by class levels. The player's data here stay as they are: whoever shows the new level
/// changes them, in PlayerCache. The coins are the price that the player has read.
namespace Viza::DeckComponent {

using OnUpgrade = std::function<void()>;

void UpgradeKingTower(KingTowerType kingType, int coins, OnUpgrade onUpgrade, ErrorAction onError = {});
void UpgradeNormalTower(VizaType towerType, int coins, OnUpgrade onUpgrade, ErrorAction onError = {});
/// By several levels at once.
void UpgradeQuickNormalTower(VizaType towerType, int addLevel, int coins, OnUpgrade onUpgrade,
                             ErrorAction onError = {});

}  // namespace Viza::DeckComponent
