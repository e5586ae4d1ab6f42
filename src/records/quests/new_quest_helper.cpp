/*
 * Measures daily and weekly quests and the advertisement quest against the player's counters. A
 * quest's type name is parsed and mapped to a counter, and the value that the counter had at the
 * start is subtracted. The result is compared with maxValue, and IsClaimable adds the conditions
 * on trophies and earlier claims. QuestSetExtension applies this to a whole set, where a missing
 * set counts as empty. The advertisement quest has no type, so its functions read the AdWatched
 * counter directly.
 */
#include "records/quests/new_quest_helper.h"

#include <algorithm>

#include "engine/format.h"
#include "records/progress.h"
#include "records/quests.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"
#include "texts/enum_texts.h"
#include "texts/text_formats.h"

namespace Viza {

namespace {

// The cast cuts fractions of a second towards zero, so 0 can mean shortly before or shortly after
// the timestamp.
int SecondsUntil(int timestamp) {
  return static_cast<int>(
      std::chrono::duration_cast<std::chrono::seconds>(TimeHelper::LeftTicks(timestamp)).count());
}

}  // namespace

namespace NewQuestHelper {

// Many of these counters are named differently from the quest type, so they can't be found by name
// as in QuestHelper. The switch has no default label, which lets compilers warn when an enumerator
// has no case.
ProgressType QuestTypeToProgressType(NewQuestType type) {
  switch (type) {
    case NewQuestType::None:
      return ProgressType::None;
    case NewQuestType::PlayAnyMode:
      return ProgressType::GamePlayed;
    case NewQuestType::BossKill:
      return ProgressType::KillBossesCount;
    case NewQuestType::MonsterKill:
      return ProgressType::KillMonstersCount;
    case NewQuestType::SummonTower:
      return ProgressType::NormalTowerSummonedCount;
    case NewQuestType::PlayBattleMode:
      return ProgressType::PvpPlayed;
    case NewQuestType::PlayDungeonMode:
      return ProgressType::DungeonPlayed;
    case NewQuestType::WinBattleMode:
      return ProgressType::WinCount;
    case NewQuestType::ClearDungeonMode:
      return ProgressType::DungeonCleared;
    case NewQuestType::AnyAdWatched:
      return ProgressType::AdWatched;
    case NewQuestType::MergeTower:
      return ProgressType::MergeCount;
    case NewQuestType::BuyDailyDeal:
      return ProgressType::BuyDailyDealItem;
    case NewQuestType::RefreshDailyDeal:
      return ProgressType::RefreshDailyDeal;
    case NewQuestType::OpenQuoriChest:
      return ProgressType::OpenShopChest;
    case NewQuestType::PowerUpTower:
      return ProgressType::PowerUpCount;
    case NewQuestType::EarnTrophy:
      return ProgressType::TotalTrophyCount;
    case NewQuestType::ConsumeCoin:
      return ProgressType::ConsumeCoin;
    case NewQuestType::ConsumeDiamond:
      return ProgressType::ConsumeDiamond;
    case NewQuestType::OpenAnyChest:
      return ProgressType::OpenAnyChest;
    case NewQuestType::AcquireAnyTower:
      return ProgressType::AcquireAnyTower;
    case NewQuestType::AcquireCommonTower:
      return ProgressType::AcquireCommonTower;
    case NewQuestType::AcquireRareTower:
      return ProgressType::AcquireRareTower;
    case NewQuestType::AcquireEpicTower:
      return ProgressType::AcquireEpicTower;
    case NewQuestType::AcquireLegendTower:
      return ProgressType::AcquireLegendTower;
    case NewQuestType::AchieveLevel:
      return ProgressType::LevelAchieved;
    case NewQuestType::DailyQuestClear:
      return ProgressType::DailyQuestCleared;
  }
  // Reached only by a value that matches none of the cases.
  return ProgressType::None;
}

// A type name that NewQuestType doesn't know is treated like None. The resulting -1 lies below any
// goal of 0 or more, so such a quest isn't claimable.
std::int64_t GetQuestProgress(const IQuestData& quest, const PlayerGameProgress& progress) {
  const ProgressType counter =
      QuestTypeToProgressType(ValueOf<NewQuestType>(quest.type).value_or(NewQuestType::None));
  if (counter == ProgressType::None) return -1;
  // With a counter of 120 and a startValue of 100, the progress is 20. It isn't capped at
  // maxValue, so it can exceed the goal.
  return progress.GetProgressValue(counter) - quest.startValue;
}

bool IsQuestGoalSatisfied(const IQuestData& quest, const PlayerGameProgress& progress) {
  return GetQuestProgress(quest, progress) >= quest.maxValue;
}

// A claimed quest still satisfies its goal, so isDone has to be checked separately.
bool IsClaimable(const IQuestData& quest, const PlayerGameProgress& progress, int maxTrophy) {
  return !quest.isDone && maxTrophy >= quest.reqTrophy && IsQuestGoalSatisfied(quest, progress);
}

std::string GetQuestText(const IQuestData& quest, bool isCompleted, int playerLevel) {
  const auto type = ValueOf<NewQuestType>(quest.type);
  // A type without a text is shown by its raw name.
  if (!type || !Texts::newQuestTypeToStringMap.Contains(*type)) return quest.type;
  int goal = quest.maxValue;
  // The text names a level here instead of maxValue. At level 9 the open quest shows 10, and once
  // it is completed at level 10, it still shows 10.
  if (type == NewQuestType::AchieveLevel) goal = playerLevel + (isCompleted ? 0 : 1);
  return Format(Texts::newQuestTypeToStringMap[*type], Texts::GetCommonInt(goal));
}

}  // namespace NewQuestHelper

// An id that isn't in the set counts as not done.
bool QuestSetExtension::IsQuestDone(const QuestSet& set, int questId) {
  const auto quest = std::ranges::find(set.quests, questId, &IQuestData::id);
  return quest != set.quests.end() && quest->isDone;
}

// Only sets the flag. The goal and the trophies aren't checked here, so callers should ask
// IsClaimable first. Unknown ids are ignored.
void QuestSetExtension::CompleteQuest(QuestSet& set, int questId) {
  const auto quest = std::ranges::find(set.quests, questId, &IQuestData::id);
  if (quest != set.quests.end()) quest->isDone = true;
}

int QuestSetExtension::GetQuestCount(const std::optional<QuestSet>& set) {
  return set ? static_cast<int>(set->quests.size()) : 0;
}

// Quests that are already done are left out, so this doesn't overlap with GetDoneCount.
int QuestSetExtension::GetCompletableCount(const std::optional<QuestSet>& set,
                                           const PlayerGameProgress& progress, int maxTrophy) {
  if (!set) return 0;
  return static_cast<int>(std::ranges::count_if(set->quests, [&](const IQuestData& quest) {
    return NewQuestHelper::IsClaimable(quest, progress, maxTrophy);
  }));
}

int QuestSetExtension::GetDoneCount(const std::optional<QuestSet>& set) {
  return set ? static_cast<int>(std::ranges::count(set->quests, true, &IQuestData::isDone)) : 0;
}

int QuestSetExtension::GetLeftSecs(const std::optional<QuestSet>& set) {
  return set ? SecondsUntil(set->nextRefreshTimestamp) : 0;
}

namespace QuestLargeAdBoxExtension {

int GetLeftSecs(const PlayerData_QuestLargeAdBox& box) { return SecondsUntil(box.nextRefreshTimestamp); }

// With a startValue of 10 and a maxValue of 3, the goal is reached when the AdWatched counter is
// at 13.
std::int64_t GetQuestProgress(const PlayerData_QuestLargeAdBox& box, const PlayerGameProgress& progress) {
  return progress.GetProgressValue(ProgressType::AdWatched) - box.startValue;
}
// Looks only at the counter. The day limit and reqTrophy have to be checked separately.
bool IsQuestGoalSatisfied(const PlayerData_QuestLargeAdBox& box, const PlayerGameProgress& progress) {
  return GetQuestProgress(box, progress) >= box.maxValue;
}
// dayLimitCount is what remains, so 1 still allows a completion and 0 doesn't.
bool IsDayLimitExceeded(const PlayerData_QuestLargeAdBox& box) { return box.dayLimitCount < 1; }

}  // namespace QuestLargeAdBoxExtension
}  // namespace Viza
