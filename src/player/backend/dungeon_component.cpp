#include "player/backend/dungeon_component.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "engine/string_utils.h"
#include "player/backend/apply_rewards.h"
#include "player/backend/call_server_function.h"
#include "player/player_data.h"
#include "records/functions/progress.h"
#include "rules/rewards/reward_type.h"

namespace Viza {

void DungeonComponent::EarnDungeonReward(
    EarnDungeonRewardType rewardType, const std::string& id, int level,
    std::function<void(const std::vector<AddedResult>&, const std::vector<AdditionalTowerInfo>&)> onComplete,
    ErrorAction onError) {
  CallTransaction(
      Functions::EarnDungeonReward{rewardType, id, level},
      [=, onComplete = std::move(onComplete)](const auto& reply) {
        PlayerData& player = PlayerData::instance();
        if (reply.userDungeon) player.dungeon = *reply.userDungeon;
        ApplyRewards(reply.addedResults, reply.towerInfos);
        Run(onComplete, reply.addedResults, reply.towerInfos);
        player.DungeonRewarded.Raise(player.dungeon, id);
        AppService::Tracking().Event("act_dungeon_reward", {{"type", ToLower(NameOf(rewardType))},
                                                            {"id", id + "_" + std::to_string(level)}});
      },
      std::move(onError));
}

}  // namespace Viza
