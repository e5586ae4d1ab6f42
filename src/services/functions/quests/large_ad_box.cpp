#include "records/functions/quests.h"
#include "records/player_keys.h"
#include "records/quests/new_quest_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"
#include "services/functions/grants.h"
#include "services/functions/refreshed_record.h"
#include "services/service_tables.h"

namespace Viza::Functions {
namespace {

constexpr std::string_view kAdBoxKey = ".quest_large_ad_box";

PlayerGameProgress ReadProgress(const FunctionCall& call) {
  return call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
}

RefreshedRecord<PlayerData_QuestLargeAdBox> RefreshAdBoxIfDue(FunctionCall& call) {
  auto box = call.account.Read<PlayerData_QuestLargeAdBox>(kAdBoxKey);
  if (box.nextRefreshTimestamp > call.now && box.updatedAt <= call.now) return {box};
  const LargeAdBoxTemplate& from = ServiceTables::Instance().quests.largeAdBox;
  box = {.updatedAt = call.now,
         .nextRefreshTimestamp = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime()),
         .reqTrophy = from.reqTrophy,
         .maxValue = from.maxValue,
         .rewardId = from.rewardId,
         .startValue = static_cast<int>(ReadProgress(call).GetProgressValue(ProgressType::AdWatched)),
         .dayLimitCount = from.dayLimitCount};
  call.account.Write(kAdBoxKey, box);
  return {box, true};
}

LargeAdBoxReply Handle(FunctionCall& call, const CheckQuestLargeAdBox&) {
  const auto [box, isNew] = RefreshAdBoxIfDue(call);
  return {box, isNew};
}
REGISTER_SERVER_FUNCTION(CheckQuestLargeAdBox)

ClaimLargeAdBoxReply Handle(FunctionCall& call, const CompleteQuestLargeAdBox&) {
  PlayerData_QuestLargeAdBox box = RefreshAdBoxIfDue(call).record;
  if (QuestLargeAdBoxExtension::IsDayLimitExceeded(box)) throw Refused("quest already completed");
  if (box.reqTrophy > call.account.Read<PlayerData_Player>(PlayerDataKey::player).max_battle_trophy)
    throw Refused("this quest is not unlocked yet");
  if (!QuestLargeAdBoxExtension::IsQuestGoalSatisfied(box, ReadProgress(call)))
    throw Refused("the goal is not reached");

  --box.dayLimitCount;
  box.startValue += box.maxValue;  // advertisements watched beyond the goal count towards the next reward
  call.account.Write(kAdBoxKey, box);
  return {{GrantShopReward(call, box.rewardId)}, box};
}
REGISTER_SERVER_FUNCTION(CompleteQuestLargeAdBox)

}  // namespace
}  // namespace Viza::Functions
