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
  DailyLeague(Database& database, const std::vector<std::string>& names);

  /// The player's league of today. A new one pays what the last one has brought.
  PlayerData_Leaderboard Allocate(FunctionCall& call);
  /// Its players, in no order.
  std::vector<GroupLeaderboardRow> Players(const Account& player, const std::string& group,
                                           std::int64_t now) const;

  static void CountWin(FunctionCall& call);

 private:
  void PayPrize(FunctionCall& call, const PlayerData_Leaderboard& last);
  void AddRivals(std::vector<GroupLeaderboardRow>& rows, const std::string& group, std::int64_t now) const;

  Database& m_database;
  const std::vector<std::string>& m_names;
};

}  // namespace Viza
