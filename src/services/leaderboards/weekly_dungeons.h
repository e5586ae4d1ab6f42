#pragma once
#include <string>
#include <vector>

#include "records/leaderboard_requests.h"
#include "services/functions/server_functions.h"
#include "services/leaderboards/dungeon_places.h"

namespace Viza {

/// How far players get in the dungeon of the week.
class WeeklyDungeons {
 public:
  explicit WeeklyDungeons(Database& database);

  /// The best of a week, named by its first day, and the reader.
  std::vector<WeeklyDungeonLeaderboardRow> Best(const Account& reader, const std::string& week) const;
  /// Pays the weeks that are over.
  void PayPrizes(FunctionCall& call);

  /// A game in a dungeon that was open when it began.
  static void Count(FunctionCall& call, const std::string& dungeonId, int wave);

 private:
  Database& m_database;
  DungeonPlaces m_places;
};

}  // namespace Viza
