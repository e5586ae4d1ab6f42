#pragma once
#include <string>

/// The pictures of ranks in a leaderboard, counted from 1.
namespace Viza::RankLooks {

/// What the number stands on.
std::string Medal(int rank);
/// The background of the whole row. The player's own stands out.
std::string Row(bool me);

// The chests of rewards; empty for a rank that wins nothing
std::string Chest(int rank);
std::string SeasonChest(int rank);
std::string DungeonChest(int rank);  // of the running week

}  // namespace Viza::RankLooks
