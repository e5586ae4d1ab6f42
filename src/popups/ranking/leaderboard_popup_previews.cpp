// Previews of the leaderboard popup, with example data.
#include "core/content/example_content.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "popups/ranking/leaderboard_popup.h"
#include "texts/ranking.h"

namespace Viza {

// Builds eight rows in order of rank. The row at index 5 is marked as the player's own, which is
// why the previews use rows[5] and rank 6. Points fall in equal steps of a whole-number
// fourteenth: 340 gives steps of 24, so the rows go from 340 and 316 down to 172.
static std::vector<LeaderboardPlayer> ExampleRanking(int points) {
  std::vector<LeaderboardPlayer> rows;
  for (const std::string_view name :
       {"Otto", "Mira", "Juan-Carlos", "Светлана", "小林", "Ann", "Boris", "Chidi"}) {
    const int position = static_cast<int>(rows.size());
    rows.push_back({.position = position,
                    .point = points - points / 14 * position,
                    .name = std::string(name),
                    .country = position % 2 ? "fr" : "kr",
                    .purchased = position == 2 ? "true" : "",
                    .is_player = position == 5 ? "true" : "",
                    .clanName = position % 3 ? "Night Watch" : "",
                    .weekly_point = Format("{0}_{1}", 40 - position, 1'350 - 90 * position)});
  }
  return rows;
}

void LeaderboardPopup::Preview() {
  PreviewPending();
  const std::vector<LeaderboardPlayer> rows = ExampleRanking(340);
  // Passes the rows through the handler of real replies, whose tab check holds because
  // PreviewPending has opened the daily league.
  OnBattleArenaData({rows, rows[5]});
}
void LeaderboardPopup::PreviewPending() {
  LoadExampleContent();
  // The end time has to be in the future, or UpdateRemaining would replace the rows of Preview
  // with the pending text.
  PlayerData::instance().leaderboard = {.group = "tr3-1", .end_time = "2030-01-01 00:00:00", .tier = "3"};
  Show();
}
void LeaderboardPopup::PreviewSeason() {
  LoadExampleContent();
  Show(TabType::Global);
  const std::vector<LeaderboardPlayer> rows = ExampleRanking(12'850);
  // Stands in for the reply, after Show has set the header to rank 0.
  ShowSeasonHeader(6);
  ShowRows(rows, &rows[5]);
}
void LeaderboardPopup::PreviewWeekly() {
  LoadExampleContent();
  Show(TabType::Weekly, WeeklyTab::Individual);
  const std::vector<LeaderboardPlayer> rows = ExampleRanking(0);
  // Set by hand because OnWeeklyRows, which normally derives it, is bypassed.
  weeklyRankText->text = Texts::GetOridinalRank(6);
  ShowRows(rows, &rows[5]);
}
void LeaderboardPopup::PreviewClans() {
  LoadExampleContent();
  Show(TabType::Weekly, WeeklyTab::Clan);
  std::vector<WeeklyDungeonLeaderboardRow> rows(6);
  for (std::size_t i = 0; i < rows.size(); ++i) {
    rows[i].position = static_cast<int>(i);
    rows[i].clan_name = i % 2 ? "Night Watch" : "Ночной дозор Севера";
    rows[i].clan_emblem_index = static_cast<int>(i) + 1;
    rows[i].clan_emblem_color = "FF4D6D";
    rows[i].weekly_point = Format("{0}_{1}", 35 - i, 1'200 - 80 * i);
  }
  // Accepted only because Show has selected the weekly tab and its clan sub-tab.
  OnWeeklyClanRows(rows);
}

}  // namespace Viza
