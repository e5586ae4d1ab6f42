#include "popups/modes/dungeon_rewards.h"

#include <algorithm>

#include "player/player_progress.h"
#include "popups/rewards/reward_element.h"
#include "popups/rewards/reward_list.h"
#include "records/dungeons/dungeon_access.h"

namespace Viza {

REGISTER_COMPONENT(DungeonRewards);

void DungeonRewards::Show(std::span<const MailReward> rewards, std::string_view dungeonId) {
  ShowRewards(*rewardList, {rewards.begin(), rewards.end()});
  if (!dungeonId.empty())
    Instantiate("rewards/QuorinTicket", rewardList.Get())
        .Get<RewardQuorinTicket>()
        ->SetFinalWave(DungeonHelper::GetFinalWaveForUI(dungeonId, CurrentDungeonFacts()));

  constexpr float kRewardWidth = 226, kSpacing = 10;  // the width of a reward, and the space between two
  const auto count = std::ranges::count_if(rewardList->Children(), &SceneObject::IsSelfActive);
  const float needed = static_cast<float>(count) * (kRewardWidth + kSpacing) - kSpacing;
  const float size = std::min(1.0f, Object().Size().x / std::max(needed, kRewardWidth));
  rewardList->scale = {size, size};
}

}  // namespace Viza
