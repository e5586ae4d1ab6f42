#pragma once
#include "records/functions/server_function.h"
#include "rules/towers/tower_types.h"

// A tower's class levels cost coins, and need cards that stay.

namespace Viza::Functions {

struct Upgrade {
  Viza::VizaType VizaType{};
  SERVER_CALL(Upgrade, NoReply, VizaType)
};
/// Several levels at once.
struct UpgradeQuick {
  VizaType towerType{};
  int addLevel = 0;
  SERVER_CALL(UpgradeQuick, NoReply, towerType, addLevel)
};
struct UpgradeKingTower {
  Viza::KingTowerType KingTowerType{};
  SERVER_CALL(UpgradeKingTower, NoReply, KingTowerType)
};

}  // namespace Viza::Functions
