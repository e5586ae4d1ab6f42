#include "records/player_keys.h"
#include "records/quests/achievement_helper.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"
#include "services/functions/quests/read_records.h"

namespace Viza {
namespace {

struct Parameters {
  AchievementType achievementType{};
  int step = 0;
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (achievementType, step))

JsonObject CompleteAchievement(FunctionCall& call, const Parameters& parameters) {
  PlayerDataRecords player = ReadMeasuredRecords(call.account);
  const AchievementItem* item = TitleData::instance().achievement().Find(parameters.achievementType);
  if (!item || !AchievementHelper::IsPlayerOnAchievement(player, *item)) throw Refused("no such step");
  if (!AchievementHelper::IsAchievementGoalSatisfied(player, *item)) throw Refused("the goal is not reached");
  const int rewardId = AchievementHelper::GetCurrentAchievementValues(player, *item).rewardId;
  if (!player.achievement.AddStep(NameOf(item->type), parameters.step)) throw Refused("not the next step");
  call.account.Write(PlayerDataKey::achievement, player.achievement);
  return RewardMembers(GrantShopReward(call, rewardId));
}
SERVER_FUNCTION(completeAchievement, CompleteAchievement)

}  // namespace
}  // namespace Viza
