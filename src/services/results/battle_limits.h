#pragma once
#include "rules/battles/battle_types.h"

namespace Viza {

struct DungeonWaveInfo;

/// How far a battle can come in its time. Whoever tells of more has not played it.
///
/// Each limit lies well above what the quickest bots reach in thousands of simulated battles: nobody who has
/// played loses anything by it.
struct BattleLimits {
  /// `waves` are those of the battle's dungeon, if it is one.
  BattleLimits(GameMode mode, int seconds, const DungeonWaveInfo* waves);

  int waves;    // that can have begun
  int actions;  // of one hand: summons, merges, skills
  int kills, bosses;
  bool canHaveFallen;  // a king of a duel whom nobody defended
};

}  // namespace Viza
