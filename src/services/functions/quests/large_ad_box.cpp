#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/quests.h"
#include "records/quests/new_quest_helper.h"
#include "rules/time_helper.h"
#include "services/functions/checked.h"
#include "services/functions/grants.h"
#include "services/service_tables.h"

namespace Viza {
namespace {

constexpr std::string_view kKey = ".quest_large_ad_box";

PlayerGameProgress ProgressOf(const FunctionCall& call) {
  return call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
}

Checked<PlayerData_QuestLargeAdBox> CheckBox(FunctionCall& call) {
  auto box = call.account.Read<PlayerData_QuestLargeAdBox>(kKey);
  if (box.nextRefreshTimestamp > call.now && box.updatedAt <= call.now) return {box};
  const LargeAdBoxTemplate& from = ServiceTables::Instance().quests.largeAdBox;
  box = {.updatedAt = call.now,
         .nextRefreshTimestamp = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime()),
         .reqTrophy = from.reqTrophy,
         .maxValue = from.maxValue,
         .rewardId = from.rewardId,
         .startValue = static_cast<int>(ProgressOf(call).GetProgressValue(ProgressType::AdWatched)),
         .dayLimitCount = from.dayLimitCount};
  call.account.Write(kKey, box);
  return {box, true};
}

JsonObject CheckLargeAdBox(FunctionCall& call, const NoParameters&) {
  return CheckBox(call).Reply("questLargeAdBox");
}
SERVER_FUNCTION(checkQuestLargeAdBox, CheckLargeAdBox)

JsonObject CompleteLargeAdBox(FunctionCall& call, const NoParameters&) {
  PlayerData_QuestLargeAdBox box = CheckBox(call).record;
  if (QuestLargeAdBoxExtension::IsDayLimitExceeded(box)) throw Refused("quest already completed");
  if (box.reqTrophy > call.account.Read<PlayerData_Player>(PlayerDataKey::player).max_battle_trophy)
    throw Refused("this quest is not open yet");
  if (!QuestLargeAdBoxExtension::IsQuestGoalSatisfied(box, ProgressOf(call)))
    throw Refused("the goal is not reached");

  --box.dayLimitCount;
  box.startValue += box.maxValue;  // what was watched beyond the goal counts for the next one
  call.account.Write(kKey, box);
  JsonObject reply = RewardMembers(GrantShopReward(call, box.rewardId));
  reply.Add("questLargeAdBox", ToJson(box));
  return reply;
}
SERVER_FUNCTION(completeQuestLargeAdBox, CompleteLargeAdBox)

}  // namespace
}  // namespace Viza
