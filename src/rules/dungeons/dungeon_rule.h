#pragma once

/// What a dungeon game brings, and whether it counts as cleared.
namespace Viza::DungeonRule {

int wonTicket(int wave, int finalWave, bool completed);
int earnedCrown(int winnerHP, int loserHP, bool isSurrender);
bool isCompleted(int winnerHP, int loserHP, bool isSurrender);

}  // namespace Viza::DungeonRule
