#pragma once
#include <string>
#include <vector>

#include "records/leaderboard_requests.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// The daily league: up to twenty players with similar trophies compete for the most wins until midnight UTC.
///
/// Free places are filled with invented rivals, whose wins increase during the day. So a player who is alone
/// on the server has a league too.
class DailyLeague {
 public:
  explicit DailyLeague(Database& database) : m_database(database) {}
  static void EnsureTables(Database& database);

  /// Returns the player's league of today. If they aren't in one yet, enters them and pays the prize of their
  /// previous league.
  PlayerData_Leaderboard EnsureEnteredAndMailPrize(FunctionCall& call);
  /// The players of a league and its invented rivals, unsorted.
  std::vector<GroupLeaderboardRow> GetPlayersAndRivals(const Account& player, const std::string& group,
                                                       std::int64_t now) const;
  /// Counts a won duel for the day on which it began. `battleStartedAt` is in Unix seconds.
  void AddWin(FunctionCall& call, std::int64_t battleStartedAt);

 private:
  void MailPrizeAndUpdateBoost(FunctionCall& call, const PlayerData_Leaderboard& last);
  void MarkAsPaidAndCleanUpLeague(std::int64_t player, const std::string& groupName);

  Database& m_database;
};

}  // namespace Viza
