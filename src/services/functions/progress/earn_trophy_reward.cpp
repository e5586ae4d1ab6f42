#include <algorithm>

#include "records/functions/progress.h"
#include "records/player_keys.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

AddedResult GrantStep(FunctionCall& call, const TrophyReward& step) {
  if (step.type == RewardType::Chest) return OpenChest(call, step.chest);
  return Grant(call, {.type = step.type,
                      .amount = step.amount,
                      .towerType = step.vizaType,
                      .kingTowerType = step.kingTowerType});
}

GrantedReward Answer(FunctionCall& call, const EarnTrophyReward& asked) {
  const auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  auto earned = call.account.Read<PlayerData_Earned>(PlayerDataKey::earned);
  const auto steps = TrophyRule::GetTrophyRewards(TitleData::instance().garage(), player.battle_trophy, 0);
  const auto step = std::ranges::find(steps, asked.trophy, &TrophyReward::trophy);
  if (step == steps.end() || step->trophy > player.max_battle_trophy) throw Refused("not reached");
  if (std::ranges::count(earned.trophyReward, step->trophy) > 0) throw Refused("already earned");

  earned.trophyReward.push_back(step->trophy);
  call.account.Write(PlayerDataKey::earned, earned);
  return {GrantStep(call, *step)};
}
ANSWERS(EarnTrophyReward)

}  // namespace
}  // namespace Viza::Functions
