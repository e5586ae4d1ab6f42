#include "services/leaderboards/dungeon_ranking.h"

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

}  // namespace Viza
