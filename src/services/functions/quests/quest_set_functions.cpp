#include <algorithm>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/quests/new_quest_helper.h"
#include "services/functions/grants.h"
#include "services/functions/quests/quest_set.h"

namespace Viza {
namespace {

JsonObject CheckDaily(FunctionCall& call, const NoParameters&) {
  return CheckQuests(call, NewQuestFrequencyType::Daily).Reply("questDaily");
}
SERVER_FUNCTION(checkQuestDaily, CheckDaily)

JsonObject CheckWeekly(FunctionCall& call, const NoParameters&) {
  return CheckQuests(call, NewQuestFrequencyType::Weekly).Reply("questWeekly");
}
SERVER_FUNCTION(checkQuestWeekly, CheckWeekly)

/// A quest that can still be done, by its id or its index.
IQuestData& FindOpen(QuestSet& set, int IQuestData::*member, int value) {
  const auto quest = std::ranges::find(set.quests, value, member);
  if (quest == set.quests.end()) throw Refused("no such quest");
  if (quest->isDone) throw Refused("quest already completed");  // the client knows the last two words
  return *quest;
}

struct DoneParameters {
  NewQuestFrequencyType questFrequencyType{};
  int questId = 0;
};
BOOST_DESCRIBE_STRUCT(DoneParameters, (), (questFrequencyType, questId))

JsonObject QuestDone(FunctionCall& call, const DoneParameters& parameters) {
  QuestSet set = CheckQuests(call, parameters.questFrequencyType).record;
  IQuestData& quest = FindOpen(set, &IQuestData::id, parameters.questId);
  if (quest.reqTrophy > call.account.Read<PlayerData_Player>(PlayerDataKey::player).max_battle_trophy)
    throw Refused("this quest is not open yet");
  const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  if (!NewQuestHelper::IsQuestGoalSatisfied(quest, progress)) throw Refused("the goal is not reached");

  quest.isDone = true;
  KeepQuests(call, parameters.questFrequencyType, set);
  if (parameters.questFrequencyType == NewQuestFrequencyType::Daily)
    call.account.CountProgress(ProgressType::DailyQuestCleared, 1);
  return RewardMembers(GrantShopReward(call, quest.rewardId));
}
SERVER_FUNCTION(questDone, QuestDone)

struct RefreshParameters {
  int questIndex = 0;
  NewQuestFrequencyType questFrequencyType{};
};
BOOST_DESCRIBE_STRUCT(RefreshParameters, (), (questIndex, questFrequencyType))

JsonObject RefreshQuest(FunctionCall& call, const RefreshParameters& parameters) {
  QuestSet set = CheckQuests(call, parameters.questFrequencyType).record;
  IQuestData& quest = FindOpen(set, &IQuestData::index, parameters.questIndex);
  if (quest.refreshCount < 1) throw Refused("this quest can't be replaced any more");
  call.account.CountProgress(ProgressType::AdWatched, 1);
  ReplaceQuest(call, parameters.questFrequencyType, set, quest);
  KeepQuests(call, parameters.questFrequencyType, set);
  JsonObject reply;
  reply.Add("questObject", ToJson(set));
  return reply;
}
SERVER_FUNCTION(refreshQuest, RefreshQuest)

}  // namespace
}  // namespace Viza
