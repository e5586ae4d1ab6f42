#include "records/functions/quests.h"
#include "records/player_keys.h"
#include "records/quests/quest_helper.h"
#include "rules/quests/quest_bundle.h"
#include "services/functions/grants.h"
#include "services/functions/quests/read_records.h"

namespace Viza::Functions {
namespace {

GrantedReward Handle(FunctionCall& call, const CompleteQuest& request) {
  const PlayerDataRecords player = ReadGoalRecords(call.account);
  PlayerQuestSaga saga = player.questSaga;
  if (saga.IsMainQuestDone(request.questId))
    throw Refused("quest already completed");  // the client checks for the last two words
  const auto open = saga.GetNextMainQuest();
  if (open.empty() || open.front()->id != request.questId) throw Refused("not the current quest");
  if (QuestHelper::GetQuestProgress(saga, *open.front(), GetQuestFacts(player)) < open.front()->targetValue)
    throw Refused("the goal is not reached");

  const AddedResult reward = GrantShopReward(call, open.front()->rewardId);
  saga.completedMainQuest.push_back(request.questId);
  if (const auto next = saga.GetNextMainQuest(); !next.empty())
    saga.SetStartValue(*next.front(), call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress));
  call.account.Write(PlayerDataKey::questSaga, saga);
  return {reward};
}
REGISTER_SERVER_FUNCTION(CompleteQuest)

}  // namespace
}  // namespace Viza::Functions
