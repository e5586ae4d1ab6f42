#include <algorithm>

#include "records/functions/progress.h"
#include "records/player_keys.h"
#include "rules/title_data.h"
#include "services/content/migrate_player_records.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

GrantedReward Handle(FunctionCall& call, const EarnTrophyReward& request) {
  const auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  auto earned = call.account.Read<PlayerData_Earned>(PlayerDataKey::earned);
  auto steps = call.account.Read<ClaimedSteps>(kClaimedStepsKey);
  const auto& road = TitleData::instance().garage().trophyRewards;
  const auto step = std::ranges::find(road, request.trophy, &GarageTrophyReward::trophy);
  if (step == road.end() || step->trophy > player.max_battle_trophy)
    throw Refused("the trophies for this reward are not reached");
  if (steps.Contains(step->id)) throw Refused("the reward was already claimed");

  steps[step->id] = step->trophy;
  earned.trophyReward.push_back(step->trophy);
  call.account.Write(kClaimedStepsKey, steps);
  call.account.Write(PlayerDataKey::earned, earned);
  return {Grant(call, GetStepReward(*step))};
}
REGISTER_SERVER_FUNCTION(EarnTrophyReward)

}  // namespace
}  // namespace Viza::Functions
