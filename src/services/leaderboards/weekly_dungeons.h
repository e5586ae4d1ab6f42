#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "records/leaderboard_requests.h"
#include "services/functions/server_functions.h"
#include "services/leaderboards/dungeon_places.h"

namespace Viza {

struct Dungeon_WeeklyDungeon;

/// Names the week of a dungeon.
std::string FirstDay(const Dungeon_WeeklyDungeon& dungeon);

/// The group of prizes for a week that is over, as its dungeon named it; `other` when the content doesn't
/// have that dungeon any more.
template <class Dungeons>
std::string_view PrizesOf(const Dungeons& dungeons, const std::string& week, std::string_view other) {
  const auto dungeon =
      std::ranges::find_if(dungeons, [&](const auto& each) { return FirstDay(each) == week; });
  return dungeon == dungeons.end() ? other : dungeon->rewardId;
}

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
