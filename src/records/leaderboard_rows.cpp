/*
 * Parses the text of weekly results and merges leaderboard pages into one list without repeating a
 * player.
 */
#include "records/leaderboard_rows.h"

#include <algorithm>

#include "engine/read_number.h"

namespace Viza::LeaderboardRows {

WeeklyResult ReadWeeklyResult(std::string_view text, int finalWave) {
  const std::size_t line = text.find('_');
  // Without an underscore the whole text is the wave and the points are 0.
  const std::string_view points = line == text.npos ? "" : text.substr(line + 1);
  WeeklyResult result{ReadNumber<int>(text.substr(0, line)).value_or(0), ReadNumber<int>(points).value_or(0)};
  // With finalWave 30, "35_1200" gives wave 30, 1200 points and completed, while "30_1200" isn't
  // completed.
  result.completed = finalWave > 0 && result.wave > finalWave;
  if (result.completed) result.wave = finalWave;
  return result;
}

void AppendPage(std::vector<LeaderboardPlayer>& rows, const std::vector<LeaderboardPlayer>& page,
                std::string_view myId) {
  // Positions count from 0, so in a gapless list the last one is size - 1.
  const bool isOwnRowSeparate =
      rows.size() > 1 && rows.back().playfab_id == myId && rows.back().position >= std::ssize(rows);
  if (isOwnRowSeparate) rows.pop_back();
  // Searches the growing list, so that an id repeated within the page is also added once.
  const auto isListed = [&rows](const std::string& id) {
    return !id.empty() && std::ranges::count(rows, id, &LeaderboardPlayer::playfab_id) > 0;
  };
  for (const LeaderboardPlayer& row : page)
    if (!isListed(row.playfab_id)) rows.push_back(row);
}

}  // namespace Viza::LeaderboardRows
