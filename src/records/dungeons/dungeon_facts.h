#pragma once
#include "rules/time_helper.h"

namespace Viza {

struct Dungeon;
struct PlayerData_Dungeon;

/// What the answers about dungeons rest on.
struct DungeonFacts {
  const Dungeon& content;
  const PlayerData_Dungeon& player;
  DateTime now;
};

}  // namespace Viza
