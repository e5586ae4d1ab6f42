#pragma once
#include <string>
#include <vector>

#include "player/lobby/battle_arena_notifier.h"

// What the game and the room service's HTTP side say about leaderboards, as JSON.

namespace Viza {

enum class LocalLeaderboardRequestType { Rank, Allocate };

/// The group in which the player competes for some days.
struct GroupLeaderboardInfo {
  struct RequestParam {  // "/getleaderboard"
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

/// The players of that group.
struct GroupLeaderboardRank {
  bool success = false;
  std::vector<GroupLeaderboardRow> data;
  BOOST_DESCRIBE_CLASS(GroupLeaderboardRank, (), (success, data), (), ())
};

/// A row of the week's best in the dungeons: a player, or a clan.
struct WeeklyDungeonLeaderboardRow : GroupLeaderboardRow {
  std::string weekly_point, clan_id;

  LeaderboardPlayer GetLeaderboardPlayer() const;
};
BOOST_DESCRIBE_STRUCT(WeeklyDungeonLeaderboardRow, (GroupLeaderboardRow), (weekly_point, clan_id))

struct WeeklyDungeonLeaderboardNet {
  struct RequestParam {  // "/leaderboard/getweekly" and "/leaderboard/getclan"
    std::string playfab_id, group_key;
    BOOST_DESCRIBE_CLASS(RequestParam, (), (playfab_id, group_key), (), ())
  };

  bool success = false;
  std::vector<WeeklyDungeonLeaderboardRow> data;
  BOOST_DESCRIBE_CLASS(WeeklyDungeonLeaderboardNet, (), (success, data), (), ())
};

}  // namespace Viza
