#pragma once
#include "rules/battles/battle_types.h"

namespace Viza {

struct DungeonWaveInfo;

/// Limits for the numbers in a battle's result, by the battle's length. They reveal false results. The
/// fastest bots stay well below these limits in thousands of simulated battles, so real players shouldn't
/// reach them.
struct BattleLimits {
  /// `waves` are those of the battle's dungeon; null in other modes.
  BattleLimits(GameMode mode, int seconds, const DungeonWaveInfo* waves);

  int waves;    // the highest wave that can have begun
  int actions;  // for each player and kind of action: summons, merges, skill uses and power-ups
  int kills, bosses;
  bool canHaveFallen;  // whether a duel of this length is long enough for an undefended king to fall
};

}  // namespace Viza
