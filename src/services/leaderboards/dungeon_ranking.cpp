#include "services/leaderboards/dungeon_ranking.h"

#include "rules/dated_content.h"

namespace Viza {

DungeonRanking::DungeonRanking(Database& database, const std::string& table, const std::string& ownerColumn,
                               const std::string& countedRowsCondition)
    : m_database(database) {
  const std::string columns = "SELECT " + ownerColumn + ", wave, points, reached, ";
  const std::string order = "ORDER BY wave DESC, points DESC, reached";
  m_ownRowQuery = columns + "(SELECT count(*) FROM " + table +
                  " AS other WHERE week=own.week AND wave>=own.wave AND " + countedRowsCondition +
                  " AND (-wave, -points, reached) < (-own.wave, -own.points, own.reached)) AS place FROM " +
                  table + " AS own WHERE week=?1 AND " + ownerColumn + "=?2";
  m_bestRowsQuery = columns + "rank() OVER (" + order + ") - 1 AS place FROM (SELECT * FROM " + table +
                    " WHERE week=?1 AND " + countedRowsCondition + " " + order + " LIMIT 100) UNION " +
                    m_ownRowQuery + " ORDER BY place, 1";
}

void DungeonRanking::FillRow(const Rows& best, WeeklyDungeonLeaderboardRow& row) {
  row.position = static_cast<int>(best.Int(4));
  row.point = static_cast<int>(best.Int(2));
  row.registered_time = best.Int(3);
  row.weekly_point = std::to_string(best.Int(1)) + "_" + std::to_string(best.Int(2));
}

void CorrectEarlierClears(Database& database, const BegunContent& content) {
  const auto correct = [&](const auto& dungeons, const char* sql) {
    if (dungeons.empty()) return;
    const Dungeon_WeeklyDungeon& latest = dungeons.back();
    database.Run(sql, StartDateKey(latest), std::int64_t{latest.finalWave}, latest.id);
  };
  // The accounts contain the number of clears.
  correct(content.weeklyDungeons, R"(
UPDATE weekly_dungeons AS result SET wave=wave+1 WHERE week=?1 AND wave=?2 AND EXISTS(
  SELECT 1 FROM documents, json_each(documents.value, '$.completedWeekly') AS clears
  WHERE player=result.player AND documents.key='dungeon' AND clears.value->>'id'=?3))");
  correct(content.clanDungeons, R"(
UPDATE clan_weeks AS result SET wave=wave+1 WHERE week=?1 AND wave=?2 AND EXISTS(
  SELECT 1 FROM clan_week_fighters JOIN clan_members USING(player, clan) JOIN documents USING(player),
    json_each(documents.value, '$.completedClan') AS clears
  WHERE week=?1 AND clan=result.clan AND documents.key='dungeon' AND clears.value->>'id'=?3))");
}

}  // namespace Viza
