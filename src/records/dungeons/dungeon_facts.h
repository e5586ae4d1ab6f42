#pragma once
#include "rules/time_helper.h"

namespace Viza {

struct Dungeon;
struct PlayerData_Dungeon;

/// Parameters that many functions about dungeons have in common.
struct DungeonFacts {
  const Dungeon& content;
  const PlayerData_Dungeon& player;
  DateTime now;
};

}  // namespace Viza
