#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "records/leaderboard_requests.h"
#include "rules/title_data.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// Names the week of a dungeon.
std::string FirstDay(const Dungeon_WeeklyDungeon& dungeon);

/// Fills in the place in the list, and the points from the columns after the first: the furthest wave, the
/// waves of all games together, and when the furthest was reached.
void ShowWaves(const Rows& best, std::size_t position, WeeklyDungeonLeaderboardRow& row);

/// What a rank has won in a week, as its dungeon says; `usual` names the prizes of one that has left the
/// content.
template <class Dungeons>
const std::vector<MailReward>& PrizeOf(const Dungeons& dungeons, const std::string& week, int rank,
                                       std::string_view usual) {
  const auto dungeon = std::ranges::find(dungeons, week, [](const auto& each) { return FirstDay(each); });
  return TitleData::instance().leaderboard().GetWeeklyReward(
      dungeon == dungeons.end() ? usual : dungeon->rewardId, rank);
}

/// How far players get in the dungeon of the week.
class WeeklyDungeons {
 public:
  explicit WeeklyDungeons(Database& database);

  /// The best of a week, named by its first day.
  std::vector<WeeklyDungeonLeaderboardRow> Best(const Account& reader, const std::string& week) const;
  /// Pays the weeks that are over.
  void PayPrizes(FunctionCall& call);

  /// A game in a dungeon that was open when it began.
  static void Count(FunctionCall& call, const std::string& dungeonId, int wave);

 private:
  Database& m_database;
};

}  // namespace Viza
