#pragma once

/// What a dungeon game brings, and whether it counts as cleared.
namespace Viza::DungeonRule {

/// Milliseconds: sooner no monster has come through to two partners, and a game that ends changes nothing.
inline constexpr int SHORTEST_GAME = 10'000;

int wonTicket(int wave, int finalWave, bool completed);
int earnedCrown(int winnerHP, int loserHP, bool isSurrender);
bool isCompleted(int winnerHP, int loserHP, bool isSurrender);

}  // namespace Viza::DungeonRule
