#pragma once
#include <string>
#include <vector>

#include "records/leaderboard_requests.h"
#include "services/functions/server_functions.h"
#include "services/leaderboards/dungeon_ranking.h"

namespace Viza {

/// The clans' results in the clan dungeon of each week.
class ClanDungeons {
 public:
  explicit ClanDungeons(Database& database);

  /// Returns the best clans of a week, and the reader's own if it has a result. `week` is the result of
  /// StartDateKey.
  std::vector<WeeklyDungeonLeaderboardRow> GetBestAndOwnRows(const Account& reader,
                                                             const std::string& week) const;

  /// Pays the player's prizes for the weeks that are over.
  void MailUnpaidPrizes(FunctionCall& call);

  /// Counts a finished game for the player's clan if the game was in a clan dungeon. Call this only if the
  /// dungeon was open to the player.
  static void AddResult(FunctionCall& call, const std::string& dungeonId, int wave, bool isCleared);

 private:
  Database& m_database;
  DungeonRanking m_ranking;
};

}  // namespace Viza
