#pragma once
#include <string>
#include <vector>

#include "records/leaderboard_requests.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// The daily league: twenty players with like trophies count their duels won until midnight.
///
/// Places that nobody has taken are filled with invented rivals, whose wins grow with the day: somebody who
/// plays alone has a league too.
class DailyLeague {
 public:
  explicit DailyLeague(Database& database) : m_database(database) {}
  static void MakeTables(Database& database);

  /// The player's league of today. A new one pays what the last one has brought.
  PlayerData_Leaderboard Allocate(FunctionCall& call);
  /// Its players, in no order.
  std::vector<GroupLeaderboardRow> Players(const Account& player, const std::string& group,
                                           std::int64_t now) const;
  /// A duel is won, which was begun at that Unix second: it counts for the day of its beginning.
  void CountWin(FunctionCall& call, std::int64_t begunAt);

 private:
  void PayPrize(FunctionCall& call, const PlayerData_Leaderboard& last);
  void Leave(std::int64_t player, const std::string& group);

  Database& m_database;
};

}  // namespace Viza
