#pragma once
#include <string>
#include <string_view>

#include "engine/draw/sprite.h"

/// The pictures of ranks in a leaderboard. Ranks start at 1.
namespace Viza::RankLooks {

/// The picture behind the rank's number.
std::string Medal(int rank);
/// The background of the whole row. The best three ranks and the player have their own.
std::string Row(int rank, bool me);

// The chests that ranks win. SeasonChest and DungeonChest are empty for a rank that wins nothing.
Sprite Chest(int rank);
Sprite SeasonChest(int rank, bool isBeginner);
Sprite DungeonChest(std::string_view rewardId, int rank);

}  // namespace Viza::RankLooks
