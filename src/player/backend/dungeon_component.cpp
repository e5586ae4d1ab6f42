#include "player/backend/dungeon_component.h"

#include "core/app_service.h"
#include "core/kits/tracking_manager.h"
#include "engine/json.h"
#include "engine/letters.h"
#include "player/backend/play_fab_communicator.h"
#include "player/backend/reward_replies.h"
#include "player/player_data.h"

namespace Viza {

void DungeonComponent::EarnDungeonReward(
    EarnDungeonRewardType rewardType, const std::string& id, int level,
    std::function<void(const std::vector<AddedResult>&, const std::vector<AdditionalTowerInfo>&)> onComplete,
    ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("rewardType", std::string(NameOf(rewardType)));
  parameters.Add("id", id);
  parameters.Add("level", std::int64_t{level});
  PlayFabCommunicator::ExecuteCloudScript(
      {"earnDungeonReward", "earnDungeonReward", "earn failed(2): "}, std::move(parameters),
      [=, onComplete = std::move(onComplete)](const JsonObject& reply) {
        PlayerData& player = PlayerData::instance();
        player.dungeon = reply.Get("userDungeon", player.dungeon);
        const std::vector<AddedResult> added = TakeAddedResults(reply);
        const auto towerInfos = reply.Get<std::vector<AdditionalTowerInfo>>("towerInfos");
        for (const AdditionalTowerInfo& info : towerInfos) player.ApplyTowerInfo(info);
        PlayerData::instance().InvokePlayerDataChanged();
        Run(onComplete, added, towerInfos);
        player.InvokeAsAddedResult(added);
        player.DungeonRewarded.Raise(player.dungeon, id);
        AppService::Tracking().Event("act_dungeon_reward", {{"type", ToLower(NameOf(rewardType))},
                                                            {"id", id + "_" + std::to_string(level)}});
      },
      std::move(onError));
}

}  // namespace Viza
