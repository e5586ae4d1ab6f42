#pragma once
#include "rules/battles/battle_types.h"

namespace Viza {

struct DungeonWaveInfo;

/// Limits of what can happen in a battle of a certain length, to recognise false results.
///
/// Each limit is well above what the fastest bots reach in thousands of simulated battles, so it shouldn't
/// affect real players.
struct BattleLimits {
  /// `waves` are those of the battle's dungeon; null in other modes.
  BattleLimits(GameMode mode, int seconds, const DungeonWaveInfo* waves);

  int waves;    // the highest wave that can have begun
  int actions;  // of one player, for each kind: summons, merges, skill uses and power-ups
  int kills, bosses;
  bool canHaveFallen;  // whether a king without any defence can have fallen in a duel
};

}  // namespace Viza
