#include "services/leaderboards/weekly_dungeons.h"

#include "records/player_keys.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/title_data.h"
#include "services/functions/mail/mails.h"
#include "services/leaderboards/player_row.h"
#include "services/served_title_data.h"

namespace Viza {

WeeklyDungeons::WeeklyDungeons(Database& database)
    : m_database(database), m_ranking(database, "weekly_dungeons", "player") {
  m_database.EnsureTables(
      "CREATE TABLE IF NOT EXISTS weekly_dungeons(week TEXT NOT NULL, "
      "player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, wave INTEGER NOT NULL, "
      "points INTEGER NOT NULL, reached INTEGER NOT NULL, paid INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(week, "
      "player)) STRICT, WITHOUT ROWID;"
      "CREATE INDEX IF NOT EXISTS best_of_week ON weekly_dungeons(week, wave DESC, points DESC, reached);"
      "CREATE INDEX IF NOT EXISTS weeks_of_player ON weekly_dungeons(player)");
}

/// Counts the game for its dungeon's week, even if the next week has begun meanwhile.
void WeeklyDungeons::AddResult(FunctionCall& call, const std::string& dungeonId, int wave, bool isCleared) {
  const auto* dungeon = DungeonHelper::GetWeeklyDungeon(TitleData::instance().dungeon(), dungeonId);
  if (!dungeon) return;
  call.account.GetDatabase().Run(
      "INSERT INTO weekly_dungeons VALUES(?,?,?,?,?,0) ON CONFLICT DO UPDATE SET "
      "reached=iif(excluded.wave>wave, excluded.reached, reached), wave=max(wave, excluded.wave), "
      "points=points+excluded.points",
      StartDateKey(*dungeon), call.account.PlayerId(), std::int64_t{isCleared ? wave + 1 : wave},
      std::int64_t{wave}, std::int64_t{call.now});
}

std::vector<WeeklyDungeonLeaderboardRow> WeeklyDungeons::GetBestAndOwnRows(const Account& reader,
                                                                           const std::string& week) const {
  std::vector<WeeklyDungeonLeaderboardRow> rows;
  Rows best = m_ranking.GetBestAndOwnRows(week, reader.PlayerId());
  while (best.Next()) {
    WeeklyDungeonLeaderboardRow row;
    static_cast<GroupLeaderboardRow&>(row) = GetPlayerRow(Account(m_database, best.Int(0)), reader);
    DungeonRanking::FillRow(best, row);
    rows.push_back(std::move(row));
  }
  return rows;
}

void WeeklyDungeons::MailUnpaidPrizes(FunctionCall& call) {
  const Dungeon_WeeklyDungeon* running = TitleData::instance().dungeon().GetOngoingWeekly();
  const std::string week = running ? StartDateKey(*running) : std::string();
  const std::int64_t player = call.account.PlayerId();
  std::vector<std::string> ended;
  for (Rows own = m_database.Query("SELECT week FROM weekly_dungeons WHERE player=? AND week<>? AND NOT paid",
                                   player, week);
       own.Next();)
    ended.push_back(own.Text(0));
  m_database.Run("UPDATE weekly_dungeons SET paid=1 WHERE player=? AND week<>? AND NOT paid", player, week);
  const Leaderboard& prizes = TitleData::instance().leaderboard();
  for (const std::string& past : ended) {
    const int rank = m_ranking.GetRank(past, player);
    const std::string* group = call.titleData.begunContent.weeklyPrizes.Find(past);
    if (const auto& prize =
            prizes.GetWeeklyReward(group ? *group : Leaderboard::DEFAULT_WEEKLY_REWARD_ID, rank);
        !prize.empty())
      SendMail(call, MailName::weeklyDungeon, prize, {std::to_string(rank)});
  }
}

}  // namespace Viza
