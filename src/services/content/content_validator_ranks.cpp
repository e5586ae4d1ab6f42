#include <set>

#include "rules/ranks/trophy_rule.h"
#include "services/content/content_validator.h"

// Checks of seasons and leaderboards.

namespace Viza {

void ContentValidator::CheckSeason() {
  const Viza::Season& season = title.season();
  Expect(season.startTimestamp > 0, "season.json: startTimestamp", "a Unix time in seconds");
  Expect(season.EndDate() > season.StartDate(), "season.json: tiers",
         "tiers whose takeUnlockSeconds add up to more than 0");
  for (const LocalizedText& title : season.titles)
    Expect(!title.value.empty(), "season.json: titles", "a text in " + std::string(NameOf(title.language)));
  ExpectUnique(season.tiers, &SeasonTier::order, "season.json: tiers");
  ForEachRequired(season.tiers, "season.json: tiers", [&](const SeasonTier& tier, const std::string& at) {
    ExpectReward(tier.freeReward, at + ".freeReward");
    ExpectReward(tier.quoriReward, at + ".quoriReward");
  });
}

void ContentValidator::CheckLeaderboardPrizes() {
  const Leaderboard& board = title.leaderboard();
  const std::string file = "leaderboard.json: ";
  const auto ranks = [&](const std::vector<LeaderboardGroupItem>& bands, const std::string& location) {
    Expect(std::ranges::is_sorted(bands, std::less_equal(), &LeaderboardGroupItem::position), location,
           "positions in ascending order, without duplicates");
    ForEachRequired(bands, location, [&](const LeaderboardGroupItem& band, const std::string& at) {
      ExpectPrizes(band.reward, at + ".reward");
    });
  };
  for (const LeaderboardGroup& group : board.group) {
    const std::string location = file + "group " + group.group;
    ranks(group.reward, location);
    constexpr int kPlayersPerGroup = 20;
    Expect(!group.reward.empty() && group.reward.back().position >= kPlayersPerGroup, location,
           "rewards up to position 20, because a group has 20 players");
  }
  std::set<std::string_view> named{Leaderboard::DEFAULT_WEEKLY_REWARD_ID, Leaderboard::CLAN_REWARD_ID};
  for (const Dungeon_WeeklyDungeon& dungeon : title.dungeon().weeklyDungeons) named.insert(dungeon.rewardId);
  for (const Dungeon_ClanDungeon& dungeon : title.dungeon().clanDungeons) named.insert(dungeon.rewardId);
  for (const LeaderboardGroup& group : board.weekly) {
    const std::string location = file + "weekly " + group.group;
    ranks(group.reward, location);
    Expect(named.contains(group.group), location, "a dungeon in dungeon.json with this rewardId");
  }
  ranks(board.season.reward, file + "season.reward");
  ranks(board.beginner_season.reward, file + "beginner_season.reward");

  std::vector<std::string> groups{"default"};
  for (int tier = 1; tier <= TrophyRule::MaxTier; ++tier) groups.push_back("tr" + std::to_string(tier));
  for (const std::string& name : groups)
    Expect(std::ranges::count(board.group, name, &LeaderboardGroup::group) == 1, file + "group",
           "exactly one group named " + name);
  for (const LeaderboardGroup& group : board.group)
    Expect(std::ranges::count(groups, group.group) > 0, file + "group " + group.group,
           "default, or a trophy tier from tr1 to " + groups.back());
}

}  // namespace Viza
