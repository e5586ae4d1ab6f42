#pragma once
#include <string>

#include "records/leaderboard_requests.h"
#include "services/database.h"

namespace Viza {

/// Who stands where in the dungeon of a week, among players or among clans: the furthest wave decides, then
/// the waves of all games of the week together, then who came first. Partners can share a place.
class DungeonPlaces {
 public:
  /// The table has the columns week, `who`, wave, points and reached. Only who `counts` takes a place from
  /// others.
  DungeonPlaces(Database& database, const std::string& table, const std::string& who,
                const std::string& counts = "TRUE");

  /// The first hundred, and `own` wherever that one stands. The first column is `who`.
  template <class Who>
  Rows Best(const std::string& week, const Who& own) const {
    return m_database.Query(m_best, week, own);
  }
  /// Fills in the place and the waves of such a row.
  static void Show(const Rows& best, WeeklyDungeonLeaderboardRow& row);
  /// Counted from 1.
  template <class Who>
  int RankOf(const std::string& week, const Who& who) const {
    Rows own = m_database.Query(m_own, week, who);
    return own.Next() ? static_cast<int>(own.Int(4)) + 1 : 0;
  }

 private:
  Database& m_database;
  std::string m_own, m_best;
};

}  // namespace Viza
