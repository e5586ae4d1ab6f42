#pragma once
#include <string>
#include <string_view>

#include "engine/draw/sprite.h"

/// The pictures of ranks in a leaderboard, counted from 1.
namespace Viza::RankLooks {

/// What the number stands on.
std::string Medal(int rank);
/// The background of the whole row. The best three have their own, and so has the player.
std::string Row(int rank, bool me);

// The chests of rewards; empty for a rank that wins nothing
Sprite Chest(int rank);
Sprite SeasonChest(int rank, bool isBeginner);
Sprite DungeonChest(std::string_view rewardId, int rank);

}  // namespace Viza::RankLooks
