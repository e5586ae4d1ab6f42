#include "services/functions/quests/quest_pool.h"

#include <algorithm>
#include <chrono>
#include <limits>

#include "records/deals.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/quests.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/exp_rule.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"

namespace Viza {
namespace {

using enum NewQuestFrequencyType;

int CountDaysLeftAfterToday(NewQuestFrequencyType frequency) {
  return (GetNextQuestRefresh(frequency) - GetNextQuestRefresh(Daily)) / kSecondsPerDay;
}

int CountOpenDailyQuests(const FunctionCall& call) {
  const auto set = call.account.Read<QuestSet>(".quest_daily");
  return static_cast<int>(set.nextRefreshTimestamp > call.now
                              ? std::ranges::count(set.quests, false, &IQuestData::isDone)
                              : kQuestsPerSet);
}

int CountDealRefreshesToday(const FunctionCall& call) {
  const auto deal = call.account.Read<PlayerData_DailyDeal>(PlayerDataKey::dailyDeal);
  return TimeHelper::GetDayDiffThan(deal.updatedAt, call.now) > 0 ? 0 : deal.refreshCount;
}

int CountGamesToNextLevel(const FunctionCall& call) {
  const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  const auto games = static_cast<int>(progress.GetProgressValue(ProgressType::GamePlayed));
  return ExpRule::GetNextExp(ExpRule::GetLevel(games)) - games;
}

/// How often the player can still do what a quest requires before the quests end. Very large if there is no
/// limit.
int CountOpportunitiesLeft(const FunctionCall& call, NewQuestFrequencyType frequency, NewQuestType type) {
  const int later = CountDaysLeftAfterToday(frequency);
  switch (type) {
    case NewQuestType::DailyQuestClear:  // a daily quest of this type doesn't count itself
      return CountOpenDailyQuests(call) - (frequency == Daily) + later * kQuestsPerSet;
    case NewQuestType::RefreshDailyDeal: {
      const auto refreshesPerDay = std::ssize(TitleData::instance().garage().misc.coinForRefreshDailyDeal);
      return static_cast<int>(refreshesPerDay) * (1 + later) - CountDealRefreshesToday(call);
    }
    // Reaching a higher level can take months, so this only counts the next one, and only if it is close.
    case NewQuestType::AchieveLevel: {
      constexpr int kGamesPerDay = 3;
      return CountGamesToNextLevel(call) <= kGamesPerDay * (1 + later) ? 1 : 0;
    }
    default:
      return std::numeric_limits<int>::max();
  }
}

}  // namespace

int GetNextQuestRefresh(NewQuestFrequencyType frequency) {
  auto next = std::chrono::floor<std::chrono::days>(TimeHelper::NextDailyTime());
  if (frequency == Weekly) next += std::chrono::Monday - std::chrono::weekday(next);  // adds 0 to 6 days
  return TimeHelper::ToTimestamp(next);
}

std::vector<QuestTemplate> GetQuestPool(const FunctionCall& call, NewQuestFrequencyType frequency) {
  const QuestTemplates& quests = ServiceTables::Instance().quests;
  std::vector<QuestTemplate> pool = frequency == Daily ? quests.daily : quests.weekly;
  const int trophies = call.account.Read<PlayerData_Player>(PlayerDataKey::player).max_battle_trophy;
  std::erase_if(pool, [&](const QuestTemplate& quest) {
    return quest.reqTrophy > trophies || CountOpportunitiesLeft(call, frequency, quest.type) < quest.maxValue;
  });
  return pool;
}

}  // namespace Viza
