#include <algorithm>

#include "records/functions/quests.h"
#include "records/player_keys.h"
#include "records/quests/new_quest_helper.h"
#include "rules/quests/quest_kinds.h"
#include "services/functions/grants.h"
#include "services/functions/quests/quest_set.h"

namespace Viza::Functions {
namespace {

DailyQuestReply Handle(FunctionCall& call, const CheckQuestDaily&) {
  const auto [set, isNew] = RefreshQuestsIfDue(call, NewQuestFrequencyType::Daily);
  return {set, isNew};
}
REGISTER_SERVER_FUNCTION(CheckQuestDaily)

WeeklyQuestReply Handle(FunctionCall& call, const CheckQuestWeekly&) {
  const auto [set, isNew] = RefreshQuestsIfDue(call, NewQuestFrequencyType::Weekly);
  return {set, isNew};
}
REGISTER_SERVER_FUNCTION(CheckQuestWeekly)

/// Returns the quest whose `member` has this value. Refuses the request if there is no such quest, or if it
/// is already done.
IQuestData& RequireOpenQuest(QuestSet& set, int IQuestData::* member, int value) {
  const auto quest = std::ranges::find(set.quests, value, member);
  if (quest == set.quests.end()) throw Refused("no such quest");
  if (quest->isDone) throw Refused("quest already completed");  // the client checks for the last two words
  return *quest;
}

GrantedReward Handle(FunctionCall& call, const QuestDone& request) {
  QuestSet set = RefreshQuestsIfDue(call, request.questFrequencyType).record;
  IQuestData& quest = RequireOpenQuest(set, &IQuestData::id, request.questId);
  if (quest.reqTrophy > call.account.Read<PlayerData_Player>(PlayerDataKey::player).max_battle_trophy)
    throw Refused("this quest is not unlocked yet");
  const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  if (!NewQuestHelper::IsQuestGoalSatisfied(quest, progress)) throw Refused("the goal is not reached");

  quest.isDone = true;
  SaveQuests(call, request.questFrequencyType, set);
  if (request.questFrequencyType == NewQuestFrequencyType::Daily)
    call.account.AddProgress(ProgressType::DailyQuestCleared, 1);
  return {GrantShopReward(call, quest.rewardId)};
}
REGISTER_SERVER_FUNCTION(QuestDone)

RefreshQuestReply Handle(FunctionCall& call, const RefreshQuest& request) {
  QuestSet set = RefreshQuestsIfDue(call, request.questFrequencyType).record;
  IQuestData& quest = RequireOpenQuest(set, &IQuestData::index, request.questIndex);
  if (quest.id != request.questId) throw Refused("the quest was already replaced");
  const auto isGoalReached = [&] {
    return NewQuestHelper::IsQuestGoalSatisfied(
        quest, call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress));
  };
  if (isGoalReached()) throw Refused("the quest is completed, and replacing it would lose the reward");
  if (quest.refreshCount < 1) throw Refused("this quest can't be replaced any more");
  call.account.AddProgress(ProgressType::AdWatched, 1);
  if (isGoalReached()) return {std::move(set)};  // this advertisement has completed the quest
  ReplaceQuest(call, request.questFrequencyType, set, quest);
  SaveQuests(call, request.questFrequencyType, set);
  return {std::move(set)};
}
REGISTER_SERVER_FUNCTION(RefreshQuest)

}  // namespace
}  // namespace Viza::Functions
