#pragma once
#include <string_view>
#include <vector>

#include "records/leaderboard_records.h"

/// Functions for the rows of the displayed leaderboards.
namespace Viza::LeaderboardRows {

/// A result in a weekly or clan dungeon, from a text such as "35_1200". Invalid numbers are 0.
struct WeeklyResult {
  int wave = 0, points = 0;
  bool completed = false;
};
WeeklyResult ReadWeeklyResult(std::string_view text, int finalWave);

/// Appends the next page, without players who are already in the list. Fictional players have no id, so they
/// are always added. Before appending, removes the player's own row if it is at the end and ranks are missing
/// above it.
void AppendPage(std::vector<LeaderboardPlayer>& rows, const std::vector<LeaderboardPlayer>& page,
                std::string_view myId);

}  // namespace Viza::LeaderboardRows
