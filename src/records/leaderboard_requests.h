#pragma once
#include <string>
#include <vector>

#include "records/leaderboard_records.h"

// Requests and replies of the room service's HTTP API for leaderboards, as JSON.

namespace Viza {

/// A row of a leaderboard, for example of the player's group in the daily league.
struct GroupLeaderboardRow {
  int position = 0, point = 0;
  std::string name, country, purchased, is_player;
  int start_point = 0;
  std::int64_t registered_time = 0;
  std::string playfab_id, clan_name;
  int clan_emblem_index = 0;
  std::string clan_emblem_color;
};
BOOST_DESCRIBE_STRUCT(GroupLeaderboardRow, (),
                      (position, point, name, country, purchased, is_player, start_point, registered_time,
                       playfab_id, clan_name, clan_emblem_index, clan_emblem_color))

enum class LocalLeaderboardRequestType { Rank, Allocate };

/// The player's group in the daily league.
struct GroupLeaderboardInfo {
  struct RequestParam {  // sent to "/getleaderboard"
    std::string group_key, type, playfab_id;
    BOOST_DESCRIBE_CLASS(RequestParam, (), (group_key, type, playfab_id), (), ())
  };
  struct Data {
    std::string group, group_id, start_time, end_time, tier, send_reward;
    BOOST_DESCRIBE_CLASS(Data, (), (group, group_id, start_time, end_time, tier, send_reward), (), ())
  };

  bool success = false;
  Data data;
  BOOST_DESCRIBE_CLASS(GroupLeaderboardInfo, (), (success, data), (), ())
};

/// The players of the group.
struct GroupLeaderboardRank {
  bool success = false;
  std::vector<GroupLeaderboardRow> data;
  BOOST_DESCRIBE_CLASS(GroupLeaderboardRank, (), (success, data), (), ())
};

/// A row of the weekly leaderboards of the dungeons: a player, or a clan.
struct WeeklyDungeonLeaderboardRow : GroupLeaderboardRow {
  std::string weekly_point, clan_id;

  LeaderboardPlayer GetLeaderboardPlayer() const;
};
BOOST_DESCRIBE_STRUCT(WeeklyDungeonLeaderboardRow, (GroupLeaderboardRow), (weekly_point, clan_id))

struct WeeklyDungeonLeaderboardNet {
  struct RequestParam {  // sent to "/leaderboard/getweekly" and "/leaderboard/getclan"
    std::string playfab_id, group_key;
    BOOST_DESCRIBE_CLASS(RequestParam, (), (playfab_id, group_key), (), ())
  };

  bool success = false;
  std::vector<WeeklyDungeonLeaderboardRow> data;
  BOOST_DESCRIBE_CLASS(WeeklyDungeonLeaderboardNet, (), (success, data), (), ())
};

}  // namespace Viza
