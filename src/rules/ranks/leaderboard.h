#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "rules/rewards/reward_records.h"

namespace Viza {

/// The rewards for all ranks up to `position` that aren't covered by the previous entry.
struct LeaderboardGroupItem {
  int position = 0;
  std::vector<MailReward> reward;
};
BOOST_DESCRIBE_STRUCT(LeaderboardGroupItem, (), (position, reward))

struct LeaderboardGroup {
  std::string group;
  std::vector<LeaderboardGroupItem> reward;
};
BOOST_DESCRIBE_STRUCT(LeaderboardGroup, (), (group, reward))

struct LeaderboardSeason {
  std::vector<LeaderboardGroupItem> reward;
};
BOOST_DESCRIBE_STRUCT(LeaderboardSeason, (), (reward))

/// The rewards for the ranks of the leaderboards. The functions with a `position` return an empty list for
/// ranks without rewards.
struct Leaderboard {
  /// `DEFAULT_WEEKLY_REWARD_ID` is the id of the entry in `weekly` that applies to ids without their own
  /// entry.
  static constexpr std::string_view DEFAULT_WEEKLY_REWARD_ID = "WKLY001", CLAN_REWARD_ID = "CLAN001";

  std::vector<LeaderboardGroup> group;
  LeaderboardSeason season;
  LeaderboardSeason beginner_season;
  std::vector<LeaderboardGroup> weekly;  // for the leaderboards of weekly and clan dungeons

  const std::vector<MailReward>& GetGroupReward(std::string_view id, int position) const;
  const std::vector<MailReward>& GetSeasonReward(int position, bool isBeginner) const;
  const std::vector<MailReward>& GetWeeklyReward(std::string_view id, int position) const;
  const LeaderboardGroup& GetWeeklyReward(std::string_view id) const;
};
BOOST_DESCRIBE_STRUCT(Leaderboard, (), (group, season, beginner_season, weekly))

}  // namespace Viza
