#include "lobby/ranking/leaderboard_bubble.h"

#include <utility>

#include "player/badges/sealed_contents_manager.h"
#include "records/leaderboard_records.h"
#include "texts/ranking.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(LeaderboardBubble);

void LeaderboardBubble::SetData(const LeaderboardPlayer& player, DateTime endTime,
                                std::function<void()> onClick) {
  if (!SealedContentsManager::instance().IsUnsealed(SealedContentsTypes::LeagueMode).Confirmed()) return;
  m_endTime = endTime;
  m_onClick = std::move(onClick);
  playerRankText->text = Texts::GetOridinalRank(player.position + 1);
  Object().SetActive(true);
  UpdateText();
}

void LeaderboardBubble::OnClick() {
  if (const auto call = m_onClick) call();
}

void LeaderboardBubble::UpdateText() {
  const Ticks left = TimeHelper::LeftTicks(m_endTime);
  if (left <= Ticks(0)) return Close();
  const std::int64_t seconds = TimeHelper::CountWhole<std::chrono::seconds>(left);
  if (seconds != std::exchange(m_shownRemainingSeconds, seconds))
    remainingValue->text = TimeHelper::ToString(left);
}

}  // namespace Viza
