#include "widgets/ranks/rank_pictures.h"

#include <algorithm>

#include "rules/title_data.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza::RankPictures {

/// Returns the index of the rank's rewards in the table, or -1.
static int FindRewardBand(const std::vector<LeaderboardGroupItem>& table, int rank) {
  const auto band = std::ranges::find_if(table, [=](const auto& row) { return row.position >= rank; });
  return band == table.end() ? -1 : static_cast<int>(band - table.begin());
}

std::string Medal(int rank) { return rank > 3 ? "rank/other" : "rank/" + std::to_string(std::max(rank, 1)); }
std::string Row(int rank, bool isOwn) {
  if (isOwn) return "panel/toast";
  constexpr const char* kBestRankRows[] = {"panel/first", "panel/second", "panel/third"};
  return rank >= 1 && rank <= 3 ? kBestRankRows[rank - 1] : "panel/dark";
}

Sprite Chest(int rank) { return UIPools::GetRankChestSprite(rank); }

Sprite SeasonChest(int rank, bool isBeginner) {
  const Leaderboard& board = TitleData::instance().leaderboard();
  const int band = FindRewardBand((isBeginner ? board.beginner_season : board.season).reward, rank);
  return band < 0 ? "" : "pool/rank_chest_" + std::to_string(std::min(band, 3) + 1);
}

Sprite DungeonChest(std::string_view rewardId, int rank) {
  const int band = FindRewardBand(TitleData::instance().leaderboard().GetWeeklyReward(rewardId).reward, rank);
  return band < 0 ? Sprite() : UIPools::GetDungeonRankChestSprite(band + 1);
}

}  // namespace Viza::RankPictures
