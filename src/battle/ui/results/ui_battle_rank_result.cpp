#include "battle/ui/results/ui_battle_rank_result.h"

#include "battle/ui/results/rank_row.h"
#include "battle/ui/results/result_screen.h"
#include "engine/format.h"
#include "player/changes/player_cache.h"

namespace Viza {

REGISTER_COMPONENT(UIBattleRankResult);

void UIBattleRankResult::Setup() {
  Object().SetActive(true);
  Show();
}

void UIBattleRankResult::OnConfirm() {
  if (auto* screen = Object().GetHereOrAbove<ResultScreen>()) screen->Leave();
}

void UIBattleRankResult::Show() {
  const PlayerCache& cache = PlayerCache::instance();
  if (!cache.lastLocalLeaderboardRival) return;
  playerItem->SetData(cache.lastLocalLeaderboardPlayer);
  rivalItem->SetData(*cache.lastLocalLeaderboardRival);
  newRank->text = ToText(cache.lastLocalLeaderboardPlayer.position + 1);
}

void UIBattleRankResult::SetNewRank() {
  PlayerCache& cache = PlayerCache::instance();
  if (cache.lastLocalLeaderboardRival)
    cache.lastLocalLeaderboardPlayer.position = cache.lastLocalLeaderboardRival->position;
  Show();
}

void UIBattleRankResult::SetRivalRank() {
  if (auto& rival = PlayerCache::instance().lastLocalLeaderboardRival) ++rival->position;
  Show();
}

void UIBattleRankResult::SetNewPoint() {
  ++PlayerCache::instance().lastLocalLeaderboardPlayer.point;
  Show();
}

void UIBattleRankResult::Preview() {
  PlayerCache& cache = PlayerCache::instance();
  cache.lastLocalLeaderboardPlayer = {.position = 4, .point = 12, .name = "Mira", .country = "fr"};
  cache.lastLocalLeaderboardRival = {.position = 3, .point = 12, .name = "Otto", .country = "de"};
  Show();
}

}  // namespace Viza
