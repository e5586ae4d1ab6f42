/*
 * Fills the rows of the two leaderboard lists from their items. The player list also hands each
 * row the mode stored by SetMode.
 */
#include "popups/ranking/leaderboard_lists.h"

#include "player/session/play_fab_auth_service.h"
#include "popups/ranking/leaderboard_clan_item.h"
#include "popups/ranking/leaderboard_item.h"
#include "records/leaderboard_rows.h"

namespace Viza {

REGISTER_COMPONENT(LeaderboardScrollList);
REGISTER_COMPONENT(LeaderboardClanScrollList);

// The fields are stored before Refresh, because UpdateViewsHolder reads them whenever it fills a
// row.
void LeaderboardScrollList::SetMode(LeaderboardTabType type, bool isViewingReward, bool isBeginner) {
  m_type = type;
  m_isViewingReward = isViewingReward;
  m_isBeginnerLeaderboard = isBeginner;
  Refresh();
}

// Merges the page into a copy of the items, then replaces them in one step.
void LeaderboardScrollList::OnReceivedNewModelsForInsert(const std::vector<LeaderboardPlayer>& page) {
  std::vector<LeaderboardPlayer> rows = Data.All();
  LeaderboardRows::AppendPage(rows, page, PlayFabAuthService::PlayFabId.Get());
  Data.ResetItems(std::move(rows));
}

void LeaderboardScrollList::UpdateViewsHolder(ViewsHolder& holder) {
  holder.View<LeaderboardItem>().SetData(Data[holder.itemIndex], m_type, m_isViewingReward,
                                         m_isBeginnerLeaderboard);
}

void LeaderboardClanScrollList::UpdateViewsHolder(ViewsHolder& holder) {
  holder.View<LeaderboardClanItem>().SetData(Data[holder.itemIndex]);
}

}  // namespace Viza
