#include "records/functions/quests.h"
#include "records/player_keys.h"
#include "records/quests/achievement_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"
#include "services/functions/quests/read_records.h"

namespace Viza::Functions {
namespace {

GrantedReward Handle(FunctionCall& call, const CompleteAchievement& request) {
  PlayerDataRecords player = ReadGoalRecords(call.account);
  const AchievementItem* item = TitleData::instance().achievement().Find(request.achievementType);
  if (!item || !AchievementHelper::IsPlayerOnAchievement(player, *item))
    throw Refused("no such achievement, or all its steps are completed");
  if (!AchievementHelper::IsAchievementGoalSatisfied(player, *item)) throw Refused("the goal is not reached");
  const int rewardId = AchievementHelper::GetCurrentAchievementValues(player, *item).rewardId;
  if (!player.achievement.AddStep(NameOf(item->type), request.step))
    throw Refused("this is not the next step");
  call.account.Write(PlayerDataKey::achievement, player.achievement);
  return {GrantShopReward(call, rewardId)};
}
REGISTER_SERVER_FUNCTION(CompleteAchievement)

}  // namespace
}  // namespace Viza::Functions
