#pragma once
#include <string_view>
#include <vector>

#include "records/leaderboard_records.h"

/// What the lists of the leaderboards do with their rows.
namespace Viza::LeaderboardRows {

/// A result in the week's dungeon, from a text such as "35_1200"; what can't be read is 0.
struct WeeklyPoint {
  int wave = 0, points = 0;
  bool completed = false;
};
WeeklyPoint ReadWeeklyPoint(std::string_view text, int finalWave);

/// Adds the next page at the end, without those who are there already; invented rivals have no id. The
/// player's own row, which stands below the best without belonging there, gives way.
void AppendPage(std::vector<LeaderboardPlayer>& rows, const std::vector<LeaderboardPlayer>& page,
                std::string_view myId);

}  // namespace Viza::LeaderboardRows
