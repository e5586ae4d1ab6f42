#pragma once
#include <vector>

#include "rules/towers/tower_records.h"

namespace Viza {

struct PlayerData_Dungeon;
struct PlayerGameProgress;

/// The player's data that main quests and missions depend on.
struct QuestFacts {
  const PlayerGameProgress& gameProgress;
  const PlayerData_Dungeon& dungeon;
  std::vector<InventoryViza> towers;
  int battleTrophy = 0;
  int maxCoopWave = 0;
  // These two are only counted on the player's own device.
  int equippedTowerCount = 0;  // counted while the current main quest is of type EquipNormalTower
  int battleBoostsTried = 0;
};

}  // namespace Viza
