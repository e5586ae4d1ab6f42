#pragma once
#include <string>
#include <string_view>

#include "engine/draw/sprite.h"

/// The pictures for the rows of ranked players or clans. Ranks start at 1.
namespace Viza::RankPictures {

/// The picture behind the rank's number.
std::string Medal(int rank);
/// The background of the whole row. The best three ranks have their own. `isOwn` means the row of the player
/// or of their clan, which also has its own.
std::string Row(int rank, bool isOwn);

// The chest that is won with a rank. SeasonChest and DungeonChest are empty for a rank that wins nothing.
Sprite Chest(int rank);
Sprite SeasonChest(int rank, bool isBeginner);
Sprite DungeonChest(std::string_view rewardId, int rank);

}  // namespace Viza::RankPictures
