#include "services/leaderboards/dungeon_places.h"

namespace Viza {

DungeonPlaces::DungeonPlaces(Database& database, const std::string& table, const std::string& who,
                             const std::string& counts)
    : m_database(database) {
  const std::string columns = "SELECT " + who + ", wave, points, reached, ";
  const std::string order = "ORDER BY wave DESC, points DESC, reached";
  m_own = columns + "(SELECT count(*) FROM " + table +
          " AS other WHERE week=own.week AND wave>=own.wave AND " + counts +
          " AND (-wave, -points, reached) < (-own.wave, -own.points, own.reached)) AS place FROM " + table +
          " AS own WHERE week=?1 AND " + who + "=?2";
  m_best = columns + "rank() OVER (" + order + ") - 1 AS place FROM (SELECT * FROM " + table +
           " WHERE week=?1 AND " + counts + " " + order + " LIMIT 100) UNION " + m_own + " ORDER BY place, 1";
}

void DungeonPlaces::FillRow(const Rows& best, WeeklyDungeonLeaderboardRow& row) {
  row.position = static_cast<int>(best.Int(4));
  row.point = static_cast<int>(best.Int(2));
  row.registered_time = best.Int(3);
  row.weekly_point = std::to_string(best.Int(1)) + "_" + std::to_string(best.Int(2));
}

}  // namespace Viza
