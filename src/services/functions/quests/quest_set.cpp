#include "services/functions/quests/quest_set.h"

#include <algorithm>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/quests/new_quest_helper.h"
#include "rules/quests/quest_kinds.h"
#include "services/functions/mail/mails.h"
#include "services/functions/quests/quest_pool.h"
#include "services/random_picks.h"

namespace Viza {
namespace {

std::string_view GetQuestSetKey(NewQuestFrequencyType frequency) {
  return frequency == NewQuestFrequencyType::Daily ? ".quest_daily" : ".quest_weekly";
}

IQuestData MakeQuest(const FunctionCall& call, const QuestTemplate& from) {
  const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  const auto startValue = progress.GetProgressValue(NewQuestHelper::QuestTypeToProgressType(from.type));
  return {.reqTrophy = from.reqTrophy,
          .type = std::string(NameOf(from.type)),
          .maxValue = from.maxValue,
          .rewardId = from.rewardId,
          .startValue = static_cast<int>(startValue)};
}

}  // namespace

RefreshedRecord<QuestSet> RefreshQuestsIfDue(FunctionCall& call, NewQuestFrequencyType frequency) {
  auto set = call.account.Read<QuestSet>(GetQuestSetKey(frequency));
  if (set.nextRefreshTimestamp > call.now && set.updatedAt <= call.now) return {std::move(set)};
  int lastId = set.quests.empty() ? 0 : std::ranges::max(set.quests, {}, &IQuestData::id).id;
  set = {.updatedAt = call.now, .nextRefreshTimestamp = GetNextQuestRefresh(frequency)};
  for (const QuestTemplate& drawn : PickSeveral(call.random, GetQuestPool(call, frequency), kQuestsPerSet)) {
    IQuestData& quest = set.quests.emplace_back(MakeQuest(call, drawn));
    quest.index = static_cast<int>(set.quests.size()) - 1;
    quest.id = ++lastId;
    quest.refreshCount = 1;
  }
  SaveQuests(call, frequency, set);
  return {std::move(set), true};
}

void SaveQuests(FunctionCall& call, NewQuestFrequencyType frequency, const QuestSet& set) {
  call.account.Write(GetQuestSetKey(frequency), set);
}

void RefreshQuestsForBattle(FunctionCall& call, std::int64_t battleStartedAt) {
  for (const auto frequency : {NewQuestFrequencyType::Daily, NewQuestFrequencyType::Weekly}) {
    const int endsAt = call.account.Read<QuestSet>(GetQuestSetKey(frequency)).nextRefreshTimestamp;
    if (endsAt > 0 && endsAt <= battleStartedAt) RefreshQuestsIfDue(call, frequency);
  }
}

void MailExpiredQuestRewards(FunctionCall& call, const PlayerGameProgress& before,
                             std::int64_t battleStartedAt) {
  using enum NewQuestFrequencyType;
  const int trophies = call.account.Read<PlayerData_Player>(PlayerDataKey::player).max_battle_trophy;
  std::vector<int> rewards;
  // In this order, because completed daily quests count for weekly ones.
  for (const auto frequency : {Daily, Weekly}) {
    auto set = call.account.Read<QuestSet>(GetQuestSetKey(frequency));
    if (set.nextRefreshTimestamp <= battleStartedAt || set.nextRefreshTimestamp > call.now) continue;
    const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
    for (IQuestData& quest : set.quests) {
      if (NewQuestHelper::IsQuestGoalSatisfied(quest, before) ||
          !NewQuestHelper::IsClaimable(quest, progress, trophies))
        continue;
      quest.isDone = true;
      rewards.push_back(quest.rewardId);
      if (frequency == Daily) call.account.AddProgress(ProgressType::DailyQuestCleared, 1);
    }
    SaveQuests(call, frequency, set);
  }
  SendShopRewards(call, MailName::quests, rewards);
}

void ReplaceQuest(FunctionCall& call, NewQuestFrequencyType frequency, QuestSet& set, IQuestData& quest) {
  std::vector<QuestTemplate> others = GetQuestPool(call, frequency);
  std::erase_if(others, [&](const QuestTemplate& other) {
    return std::ranges::count(set.quests, NameOf(other.type), &IQuestData::type) > 0;
  });
  const auto drawn = PickSeveral(call.random, std::move(others), 1);
  if (drawn.empty()) throw Refused("there is no other quest to replace it");
  IQuestData next = MakeQuest(call, drawn.front());
  // a new id, so that requests for the replaced quest don't apply to this one
  next.id = std::ranges::max(set.quests, {}, &IQuestData::id).id + 1;
  next.index = quest.index;
  next.refreshCount = quest.refreshCount - 1;
  quest = std::move(next);
}

}  // namespace Viza
