#pragma once
#include "records/functions/server_function.h"
#include "records/leaderboard_records.h"
#include "records/player_season.h"

// The season: its rewards, its best players, and the change to the next one.

namespace Viza::Functions {

struct EarnSeasonReward {
  static constexpr CallLog kLog{"earn seasonReward", "earn failed(2): "};
  int tierIndex = 0;
  bool isQuori = false;  // on the track of the pass
  SERVER_CALL(EarnSeasonReward, GrantedReward, tierIndex, isQuori)
};
/// Buys the crowns of one tier.
PAID_CALL(PassSeasonTier, NoReply, "pass seasonTier.", "earn failed(2): ")

// ---- From one season to the next

/// Answers without a result when the player has no place. A repeated call gets the same reply.
PLAIN_CALL(EndOfSeason, InResult<std::optional<PlayerSeasonResult>>)

struct EnteredSeason {
  PlayerSeasonResetData result;
  std::optional<PlayerData_Season> season;
};
BOOST_DESCRIBE_STRUCT(EnteredSeason, (), (result, season))

PLAIN_CALL(ResetUserSeason, EnteredSeason, "resetUserSeason", "resetUserSeasonn failed(2): ")

// ---- The best players

struct LeaderboardRows {
  std::vector<LeaderboardPlayer> data;
  int pagenation = 0;  // the key of the next page; 0 after the last
};
BOOST_DESCRIBE_STRUCT(LeaderboardRows, (), (data, pagenation))

/// The first hundred, and the caller behind them.
struct GetLeaderboard {
  static constexpr CallLog kLog{"getLeaderboard", "added failed(2): "};
  int id = 0;  // of the season
  SERVER_CALL(GetLeaderboard, LeaderboardRows, id)
};
/// Page by page.
struct GetLeaderboardLength {
  static constexpr CallLog kLog{"getLeaderboard", "added failed(2): "};
  int id = 0;  // of the season
  bool isbeginner = false;
  int start_key = 0;  // the position at which the page begins
  SERVER_CALL(GetLeaderboardLength, LeaderboardRows, id, isbeginner, start_key)
};

}  // namespace Viza::Functions
