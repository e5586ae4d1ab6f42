#pragma once
#include <cstdint>
#include <string>

#include "engine/describe.h"
#include "rules/time_helper.h"

namespace Viza {

/// A row of a leaderboard of players.
struct LeaderboardPlayer {
  int position = 0;
  int point = 0;
  std::string name;
  std::string country;
  // `purchased` and `is_player` mean yes if they are "true", in upper or lower case.
  std::string purchased;
  std::string is_player;
  std::int64_t registered_time = 0;
  std::string playfab_id;
  std::string clanName;
  std::string weekly_point;

  bool me() const;
  bool quorinPass() const;
  std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(LeaderboardPlayer, (),
                      (position, point, name, country, purchased, is_player, registered_time, playfab_id,
                       clanName, weekly_point))

/// A row of a leaderboard of clans.
struct LeaderboardClan {
  int position = 0;
  std::int64_t registeredTime = 0;
  std::string name;
  int emblemIndex = 0;
  std::string emblemColor;
  std::string weeklyPoint;
  std::string id;

  std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(LeaderboardClan, (),
                      (position, registeredTime, name, emblemIndex, emblemColor, weeklyPoint, id))

/// The player's group in the daily league. Times are in UTC, as "yyyy-MM-dd HH:mm:ss".
struct PlayerData_Leaderboard {
  std::string group;
  std::string group_id;
  std::string start_time;
  std::string end_time;
  std::string tier;

  /// Whether the group's period isn't running: it has ended, hasn't begun, or has no valid end time.
  bool IsEnd() const;
  DateTime GetEndTime() const;
};
BOOST_DESCRIBE_STRUCT(PlayerData_Leaderboard, (), (group, group_id, start_time, end_time, tier))

/// The player's bonus on the rewards of the daily league. Good ranks raise it, bad ranks lower it.
struct PlayerData_BattleArena {
  int boost_value = 0;  // percent
  std::int64_t updated_at = 0;
  int max_boost_value = 0;
  int prev_rank = 0;
  int rank_1_count = 0;
  int rank_2_count = 0;
  int rank_3_count = 0;
  int rank_lower_count = 0;
  int max_boost_ticket = 0;

  bool IsFirst() const { return rank_1_count + rank_2_count + rank_3_count + rank_lower_count == 0; }
  int GetBoostValue() const;
  int CalcualteBoostReward(int amount) const;
};
BOOST_DESCRIBE_STRUCT(PlayerData_BattleArena, (),
                      (boost_value, updated_at, max_boost_value, prev_rank, rank_1_count, rank_2_count,
                       rank_3_count, rank_lower_count, max_boost_ticket))

}  // namespace Viza
