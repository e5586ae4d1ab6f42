#pragma once
#include <functional>

#include "player/backend/callbacks.h"
#include "rules/towers/tower_types.h"

/// Raises towers by class levels. The player's data here stay as they are: whoever shows the new level
/// changes them, in PlayerCache.
namespace Viza::DeckComponent {

using OnUpgrade = std::function<void()>;

void UpgradeKingTower(KingTowerType kingType, OnUpgrade onUpgrade, ErrorAction onError = {});
void UpgradeNormalTower(VizaType towerType, OnUpgrade onUpgrade, ErrorAction onError = {});
/// By several levels at once.
void UpgradeQuickNormalTower(VizaType towerType, int addLevel, OnUpgrade onUpgrade, ErrorAction onError = {});

}  // namespace Viza::DeckComponent
