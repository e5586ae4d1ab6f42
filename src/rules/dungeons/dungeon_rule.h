#pragma once

/// The rewards of a dungeon game, and whether the dungeon was cleared.
namespace Viza::DungeonRule {

/// In milliseconds. The results of co-op games and dungeons that end sooner don't count.
inline constexpr int kMinGameMilliseconds = 10'000;

int wonTicket(int wave, int finalWave, bool completed);
int earnedCrown(int winnerHP, int loserHP, bool isSurrender);
bool isCompleted(int winnerHP, int loserHP, bool isSurrender);

}  // namespace Viza::DungeonRule
