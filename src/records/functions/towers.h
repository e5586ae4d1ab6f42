#pragma once
#include "records/functions/server_function.h"
#include "rules/towers/tower_types.h"

// Functions to upgrade towers. An upgrade costs coins and requires cards. The stored number of cards stays
// the same, because it is the total ever collected.

namespace Viza::Functions {

struct Upgrade {
  Viza::VizaType VizaType{};
  PriceAmount price;
  SERVER_CALL(Upgrade, EmptyReply, VizaType, price)
};
/// Upgrades a tower by several levels at once.
struct UpgradeQuick {
  VizaType towerType{};
  int addLevel = 0;
  PriceAmount price;
  SERVER_CALL(UpgradeQuick, EmptyReply, towerType, addLevel, price)
};
struct UpgradeKingTower {
  Viza::KingTowerType KingTowerType{};
  PriceAmount price;
  SERVER_CALL(UpgradeKingTower, EmptyReply, KingTowerType, price)
};

}  // namespace Viza::Functions
