#include "popups/ranking/battle_arena_info_reward_item.h"

#include <algorithm>

#include "engine/format.h"
#include "player/player_data.h"
#include "rules/constants/lobby.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(BattleArenaInfoRewardItem);

void BattleArenaInfoRewardItem::Populate(int rank, const std::vector<MailReward>& rewards) {
  constexpr auto& kBoostPercentByRank = Constants::battleArenaBoostAddPerRank;
  rankText->text = ToText(rank);
  if (rewards.empty()) return;
  icon->sprite = RewardDisplay::PictureName(rewards.front());
  const int base = rewards.front().amount;
  const int total = PlayerData::instance().battleArena.CalcualteBoostReward(base);
  totalReward->text = ToText(total, "N0");
  baseReward->text = ToText(base, "N0");
  boostReward->text = Format("+{0:N0}", total - base);
  const int last = static_cast<int>(kBoostPercentByRank.size()) - 1;
  boostAdd->text = Format("+{0}%", kBoostPercentByRank[static_cast<std::size_t>(std::clamp(rank, 0, last))]);
}

void BattleArenaInfoRewardItem::SetDetailed(bool detailed) {
  icon->Object().SetActive(!detailed);
  totalReward->Object().SetActive(!detailed);
  detailedRewardObj->SetActive(detailed);
}

}  // namespace Viza
