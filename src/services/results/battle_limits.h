#pragma once
#include "rules/battles/battle_types.h"

namespace Viza {

struct DungeonWaveInfo;

/// The highest plausible numbers in a battle's result, depending on the battle's length. The server reduces
/// higher numbers to these limits. Simulated players that act as fast as possible stay within them.
struct BattleLimits {
  /// `waves` are those of the battle's dungeon, or null.
  BattleLimits(GameMode mode, int seconds, const DungeonWaveInfo* waves);

  int maxWave;     // the highest wave that can have begun
  int maxActions;  // for each player and kind of action: summons, merges, skill uses and power-ups
  int maxKills, maxBossKills;
  bool canKingHaveFallen;  // whether a duel of this length is long enough for an undefended king to fall
};

}  // namespace Viza
