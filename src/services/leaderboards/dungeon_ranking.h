#pragma once
#include <string>

#include "records/leaderboard_requests.h"
#include "services/database.h"

namespace Viza {

/// The ranking of players or clans in a week's dungeon. The furthest wave counts first, then the sum of the
/// waves of all games in the week. If both are equal, the row that reached its furthest wave earlier is
/// ahead. Equal results share a place. A cleared dungeon is stored as the wave after the last one, so that it
/// ranks above a defeat in the last wave.
class DungeonRanking {
 public:
  /// The table must have the columns week, `ownerColumn`, wave, points and reached. Rows that don't fulfil
  /// the SQL condition `countedRowsCondition` don't affect the places of others.
  DungeonRanking(Database& database, const std::string& table, const std::string& ownerColumn,
                 const std::string& countedRowsCondition = "TRUE");

  /// Returns the hundred best rows, and the row of `own` even if it is further down. The first column is the
  /// constructor's `ownerColumn`.
  template <class Who>
  Rows GetBestAndOwnRows(const std::string& week, const Who& own) const {
    return m_database.Query(m_bestRowsQuery, week, own);
  }
  /// Copies the place and the result from a row of `GetBestAndOwnRows` into `row`.
  static void FillRow(const Rows& best, WeeklyDungeonLeaderboardRow& row);
  /// Returns the place, counted from 1; 0 if there is no result.
  template <class Who>
  int GetRank(const std::string& week, const Who& owner) const {
    Rows own = m_database.Query(m_ownRowQuery, week, owner);
    return own.Next() ? static_cast<int>(own.Int(4)) + 1 : 0;
  }

 private:
  Database& m_database;
  std::string m_ownRowQuery, m_bestRowsQuery;
};

}  // namespace Viza
