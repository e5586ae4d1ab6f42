/*
 * Checks how a weekly score text is split into wave and points, and how leaderboard pages are
 * joined into one list.
 */
#include "records/leaderboard_rows.h"

#include <gtest/gtest.h>

namespace Viza {
namespace {

TEST(LeaderboardRows, ReadWeeklyPoints) {
  // The wave is capped at a final wave above 0: 35 becomes 30 and counts as completed, while
  // exactly 30 doesn't. Unreadable or missing parts become 0.
  const struct {
    const char* text;
    int finalWave, wave, points;
    bool completed;
  } cases[] = {{"35_1200", 30, 30, 1'200, true}, {"30_9", 30, 30, 9, false}, {"35_1", 0, 35, 1, false},
               {"x_7", 30, 0, 7, false},         {"12", 30, 12, 0, false},   {"", 30, 0, 0, false}};
  for (const auto& [text, finalWave, wave, points, completed] : cases) {
    const LeaderboardRows::WeeklyResult read = LeaderboardRows::ReadWeeklyResult(text, finalWave);
    EXPECT_EQ(std::tuple(read.wave, read.points, read.completed), std::tuple(wave, points, completed))
        << text;
  }
}

TEST(LeaderboardRows, AppendPagesWithoutDuplicates) {
  const auto row = [](const char* id, int position) {
    return LeaderboardPlayer{.position = position, .playfab_id = id};
  };
  // The own row starts far down at 523 and must end up once, where its page has it. Rows with
  // empty ids aren't duplicates of each other, hence the three spaces after e.
  std::vector<LeaderboardPlayer> rows{row("a", 0), row("b", 1), row("me", 523)};
  LeaderboardRows::AppendPage(rows, {row("b", 1), row("c", 2)}, "me");
  LeaderboardRows::AppendPage(rows, {row("me", 3), row("d", 4)}, "me");
  LeaderboardRows::AppendPage(rows, {row("e", 5)}, "d");
  LeaderboardRows::AppendPage(rows, {row("", 6), row("", 7)}, "d");  // fictional players
  std::string ids;
  for (const LeaderboardPlayer& each : rows) ids += each.playfab_id + " ";
  EXPECT_EQ(ids, "a b c me d e   ");
}

}  // namespace
}  // namespace Viza
