#pragma once
#include <string>
#include <vector>

#include "records/leaderboard_requests.h"
#include "services/functions/server_functions.h"
#include "services/leaderboards/dungeon_ranking.h"

namespace Viza {

/// The players' results in the dungeon of each week.
class WeeklyDungeons {
 public:
  explicit WeeklyDungeons(Database& database);

  /// Returns the best players of a week, and also `reader` if they have a result. `week` is the result of
  /// StartDateKey.
  std::vector<WeeklyDungeonLeaderboardRow> GetBestAndOwnRows(const Account& reader,
                                                             const std::string& week) const;
  /// Pays the player's prizes for the weeks that are over.
  void MailUnpaidPrizes(FunctionCall& call);

  /// Counts a finished game if it was in a weekly dungeon. Call it only if the dungeon was open to the
  /// player.
  static void AddResult(FunctionCall& call, const std::string& dungeonId, int wave, bool isCleared);

 private:
  Database& m_database;
  DungeonRanking m_ranking;
};

}  // namespace Viza
