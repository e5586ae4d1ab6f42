#pragma once
#include <vector>

#include "rules/towers/tower_records.h"

namespace Viza {

struct PlayerData_Dungeon;
struct PlayerGameProgress;

/// What the goals of main quests and missions are measured by.
struct QuestFacts {
  const PlayerGameProgress& gameProgress;
  const PlayerData_Dungeon& dungeon;
  std::vector<InventoryViza> towers;
  int battleTrophy = 0;
  int maxCoopWave = 0;
  // Only the player's own device counts these.
  int equippedTowers = 0;  // since the quest began
  int battleBoosts = 0;
};

}  // namespace Viza
