#include "rules/ranks/trophy_rule.h"
#include "services/content/content_review.h"

// Seasons and leaderboards.

namespace Viza {

void ContentReview::Season() {
  const Viza::Season& season = title.season();
  Expect(season.startTimestamp > 0, "season.json: startTimestamp", "a Unix second");
  Expect(season.EndDate() > season.StartDate(), "season.json: tiers", "some time until the season ends");
  for (const LocalizedText& title : season.titles)
    Expect(!title.value.empty(), "season.json: titles", "a text in " + std::string(NameOf(title.language)));
  ExpectOnce(season.tiers, &SeasonTier::order, "season.json: tiers");
  ForAll(season.tiers, "season.json: tiers", [&](const SeasonTier& tier, const std::string& at) {
    ExpectReward(tier.freeReward, at + ".freeReward");
    ExpectReward(tier.quoriReward, at + ".quoriReward");
  });
}

void ContentReview::Ranks() {
  const Leaderboard& board = title.leaderboard();
  const std::string file = "leaderboard.json: ";
  const auto ranks = [&](const std::vector<LeaderboardGroupItem>& bands, const std::string& place) {
    Expect(std::ranges::is_sorted(bands, std::less_equal(), &LeaderboardGroupItem::position), place,
           "positions that grow");
    ForAll(bands, place, [&](const LeaderboardGroupItem& band, const std::string& at) {
      ExpectPrizes(band.reward, at + ".reward");
    });
  };
  for (const LeaderboardGroup& group : board.group) {
    const std::string place = file + "group " + group.group;
    ranks(group.reward, place);
    constexpr int kPlayers = 20;
    Expect(!group.reward.empty() && group.reward.back().position >= kPlayers, place,
           "rewards up to position 20, the last of a group");
  }
  for (const LeaderboardGroup& group : board.weekly) ranks(group.reward, file + "weekly " + group.group);
  ranks(board.season.reward, file + "season.reward");
  ranks(board.beginner_season.reward, file + "beginner_season.reward");

  const auto expectGroup = [&](const std::string& name) {
    Expect(std::ranges::count(board.group, name, &LeaderboardGroup::group) == 1, file + "group",
           "one group " + name);
  };
  expectGroup("default");
  for (int tier = 1; tier <= TrophyRule::MaxTier; ++tier) expectGroup("tr" + std::to_string(tier));
}

}  // namespace Viza
