/*
 * Looks up the rewards for a rank in two steps: choose a reward table by group, season or weekly
 * id, then find the band of ranks that contains the position. Lookups that find nothing return
 * references to static empty objects, so callers always get a valid reference. Other results point
 * into the Leaderboard and last only as long as its lists stay unchanged.
 */
#include "rules/ranks/leaderboard.h"

#include <algorithm>

namespace Viza {

namespace {

// Takes the first band that ends at or after the position, so the table must be sorted by
// ascending position. With bands 1, 3 and 10, rank 2 gets the band 3, and rank 11 gets nothing.
const std::vector<MailReward>& FindRewards(const std::vector<LeaderboardGroupItem>& table, int position) {
  static const std::vector<MailReward> kNone;
  const auto band = std::ranges::find_if(
      table, [&](const LeaderboardGroupItem& item) { return item.position >= position; });
  return band == table.end() ? kNone : band->reward;
}

const LeaderboardGroup& FindGroup(const std::vector<LeaderboardGroup>& tables, std::string_view group) {
  static const LeaderboardGroup kNone;
  const auto table = std::ranges::find(tables, group, &LeaderboardGroup::group);
  return table == tables.end() ? kNone : *table;
}

}  // namespace

const std::vector<MailReward>& Leaderboard::GetGroupReward(std::string_view id, int position) const {
  return FindRewards(FindGroup(group, id).reward, position);
}

const std::vector<MailReward>& Leaderboard::GetSeasonReward(int position, bool isBeginner) const {
  return FindRewards((isBeginner ? beginner_season : season).reward, position);
}

const std::vector<MailReward>& Leaderboard::GetWeeklyReward(std::string_view id, int position) const {
  return FindRewards(GetWeeklyReward(id).reward, position);
}

// An unknown id falls back to the default entry, unlike in GetGroupReward. If that is absent too,
// the result is an empty group.
const LeaderboardGroup& Leaderboard::GetWeeklyReward(std::string_view id) const {
  const bool isKnown = std::ranges::count(weekly, id, &LeaderboardGroup::group) > 0;
  return FindGroup(weekly, isKnown ? id : DEFAULT_WEEKLY_REWARD_ID);
}

}  // namespace Viza
