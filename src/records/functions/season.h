#pragma once
#include "records/functions/server_function.h"
#include "records/leaderboard_records.h"
#include "records/player_season.h"

// Functions for the season: its rewards, its leaderboards, and the change to the next one.

namespace Viza::Functions {

struct EarnSeasonReward {
  static constexpr CallLogTexts kLog{"earn seasonReward", "earn failed(2): "};
  int tierIndex = 0;
  bool isQuori = false;  // whether the reward belongs to the season pass
  SERVER_CALL(EarnSeasonReward, GrantedReward, tierIndex, isQuori)
};
/// Buys the crowns of one tier.
PAID_CALL(PassSeasonTier, EmptyReply, "pass seasonTier.", "earn failed(2): ")

// ---- From one season to the next

/// Closes the player's season after its end, and returns their result. The result is empty if they have no
/// position in the season's leaderboard.
PLAIN_CALL(EndOfSeason, InResultMember<std::optional<PlayerSeasonResult>>)

struct ResetSeasonReply {
  PlayerSeasonResetData result;
  std::optional<PlayerData_Season> season;
};
BOOST_DESCRIBE_STRUCT(ResetSeasonReply, (), (result, season))

PLAIN_CALL(ResetUserSeason, ResetSeasonReply, "resetUserSeason", "resetUserSeasonn failed(2): ")

// ---- Leaderboards

struct LeaderboardRows {
  std::vector<LeaderboardPlayer> data;
  int pagenation = 0;  // `start_key` of the next page; 0 if there is none
};
BOOST_DESCRIBE_STRUCT(LeaderboardRows, (), (data, pagenation))

/// Returns the 100 best players of the experts' leaderboard. If the calling player has a lower place in it,
/// adds them at the end.
struct GetLeaderboard {
  static constexpr CallLogTexts kLog{"getLeaderboard", "added failed(2): "};
  int id = 0;  // the season's `number`
  SERVER_CALL(GetLeaderboard, LeaderboardRows, id)
};
/// Returns one page of the beginners' or the experts' leaderboard. If the calling player has a place in it,
/// the first page also contains them.
struct GetLeaderboardLength {
  static constexpr CallLogTexts kLog{"getLeaderboard", "added failed(2): "};
  int id = 0;  // the season's `number`
  bool isbeginner = false;
  int start_key = 0;  // the position of the page's first row, from 0
  SERVER_CALL(GetLeaderboardLength, LeaderboardRows, id, isbeginner, start_key)
};

}  // namespace Viza::Functions
