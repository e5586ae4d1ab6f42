#include "services/leaderboards/weekly_dungeons.h"

#include "records/player_keys.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/title_data.h"
#include "services/functions/mail/mails.h"
#include "services/leaderboards/player_row.h"

namespace Viza {

static constexpr std::int64_t kBest = 100;

WeeklyDungeons::WeeklyDungeons(Database& database) : m_database(database) {
  m_database.MakeTables(
      "CREATE TABLE IF NOT EXISTS weekly_dungeons(week TEXT NOT NULL, "
      "player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, wave INTEGER NOT NULL, "
      "points INTEGER NOT NULL, reached INTEGER NOT NULL, paid INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(week, "
      "player)) STRICT, WITHOUT ROWID;"
      "CREATE INDEX IF NOT EXISTS best_of_week ON weekly_dungeons(week, wave DESC, points DESC, reached)");
}

std::string FirstDay(const Dungeon_WeeklyDungeon& dungeon) {
  return dungeon.startDate.substr(0, dungeon.startDate.find('T'));
}

void ShowWaves(const Rows& best, std::size_t position, WeeklyDungeonLeaderboardRow& row) {
  row.position = static_cast<int>(position);
  row.point = static_cast<int>(best.Int(2));
  row.registered_time = best.Int(3);
  row.weekly_point = std::to_string(best.Int(1)) + "_" + std::to_string(best.Int(2));
}

/// The furthest wave decides, then the waves of all games of the week together, then who came first. The last
/// game of a week may end in the next.
void WeeklyDungeons::Count(FunctionCall& call, const std::string& dungeonId, int wave) {
  const auto* dungeon = DungeonHelper::GetWeeklyDungeon(TitleData::instance().dungeon(), dungeonId);
  if (!dungeon) return;
  call.account.Storage().Run(
      "INSERT INTO weekly_dungeons VALUES(?1,?2,?3,?3,?4,0) ON CONFLICT DO UPDATE SET "
      "reached=iif(excluded.wave>wave, excluded.reached, reached), wave=max(wave, excluded.wave), "
      "points=points+excluded.points",
      FirstDay(*dungeon), call.account.Player(), std::int64_t{wave}, std::int64_t{call.now});
}

std::vector<WeeklyDungeonLeaderboardRow> WeeklyDungeons::Best(const Account& reader,
                                                              const std::string& week) const {
  std::vector<WeeklyDungeonLeaderboardRow> rows;
  Rows best = m_database.Query(
      "SELECT player, wave, points, reached FROM weekly_dungeons WHERE week=? "
      "ORDER BY wave DESC, points DESC, reached LIMIT ?",
      week, kBest);
  while (best.Next()) {
    WeeklyDungeonLeaderboardRow row;
    static_cast<GroupLeaderboardRow&>(row) = PlayerRow(Account(m_database, best.Int(0)), reader);
    ShowWaves(best, rows.size(), row);
    rows.push_back(std::move(row));
  }
  return rows;
}

void WeeklyDungeons::PayPrizes(FunctionCall& call) {
  const Dungeon_WeeklyDungeon* running = TitleData::instance().dungeon().GetOngoingWeekly();
  const std::string week = running ? FirstDay(*running) : std::string();
  std::vector<std::pair<std::string, int>> ranks;
  {
    Rows own = m_database.Query(
        "SELECT week, (SELECT count(*) FROM weekly_dungeons AS other WHERE other.week=own.week AND "
        "(-other.wave, -other.points, other.reached) < (-own.wave, -own.points, own.reached)) "
        "FROM weekly_dungeons AS own WHERE player=? AND week<>? AND NOT paid",
        call.account.Player(), week);
    while (own.Next()) ranks.emplace_back(own.Text(0), static_cast<int>(own.Int(1)) + 1);
  }
  m_database.Run("UPDATE weekly_dungeons SET paid=1 WHERE player=? AND week<>?", call.account.Player(), week);
  const Leaderboard& prizes = TitleData::instance().leaderboard();
  const auto& dungeons = TitleData::instance().dungeon().weeklyDungeons;
  for (const auto& [ended, rank] : ranks)
    if (const auto& prize =
            prizes.GetWeeklyReward(PrizesOf(dungeons, ended, Leaderboard::DEFAULT_WEEKLY_REWARD_ID), rank);
        !prize.empty())
      SendMail(call, MailName::weeklyDungeon, prize, {std::to_string(rank)});
}

}  // namespace Viza
