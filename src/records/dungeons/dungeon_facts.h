#pragma once
#include "rules/time_helper.h"

namespace Viza {

struct Dungeon;
struct PlayerData_Dungeon;

/// The input of DungeonHelper and DungeonChapterHelper.
struct DungeonFacts {
  const Dungeon& content;
  const PlayerData_Dungeon& player;
  DateTime now;
};

}  // namespace Viza
