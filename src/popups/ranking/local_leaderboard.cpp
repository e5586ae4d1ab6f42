/*
 * Fills the header of the daily league from the player's data and the title data. BindText
 * remembers the end time and the boost's timestamp that it displayed, and OnFrame binds again only
 * when one of them differs.
 */
#include "popups/ranking/local_leaderboard.h"

#include "engine/format.h"
#include "player/player_data.h"
#include "popups/ranking/battle_arena_info_reward_item.h"
#include "rules/title_data.h"

namespace Viza {

REGISTER_COMPONENT(LocalLeaderboard);

void LocalLeaderboard::OnEnabled() { BindText(); }

void LocalLeaderboard::OnFrame() {
  const PlayerData& player = PlayerData::instance();
  const bool hasNewLeagueBegun = player.leaderboard.end_time != m_endTime;
  if (hasNewLeagueBegun || player.battleArena.updated_at != m_boostUpdatedAt) BindText();
}

void LocalLeaderboard::BindText() {
  const PlayerData& player = PlayerData::instance();
  m_endTime = player.leaderboard.end_time;
  m_boostUpdatedAt = player.battleArena.updated_at;
  for (std::size_t i = 0; i < rewardItems.size(); ++i) {
    const int rank = static_cast<int>(i) + 1;
    // Index 0 is rank 1, and a tier of "3" looks up the group "tr3".
    rewardItems[i]->Populate(
        rank, TitleData::instance().leaderboard().GetGroupReward("tr" + player.leaderboard.tier, rank));
  }
  const int boost = player.battleArena.GetBoostValue();
  boostValue->text = Format("{0}%", boost);
  // The gauge takes a fraction, so a boost of 45 becomes 0.45.
  boostGauge->SetSilently(static_cast<float>(boost) / 100);
  const int previous = player.battleArena.prev_rank;
  prevValue->text = previous > 0 ? ToText(previous) : "-";
  // Each new binding returns the items to the short view.
  SetDetailed(false);
}

void LocalLeaderboard::SetDetailed(bool isDetailed) {
  m_isDetailed = isDetailed;
  for (const auto& item : rewardItems) item->SetDetailed(isDetailed);
}

}  // namespace Viza
