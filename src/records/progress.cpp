/*
 * Keeps counters in maps whose keys are enum names or quest ids as text, and derives from them
 * where quests and achievements stand. Kills of a particular boss have a map of their own, and the
 * methods that take a type and a target id choose between the two maps by the same rule.
 * PlayerQuestSaga stores a counter's value for a quest, which QuestHelper::GetQuestProgress later
 * subtracts. PlayerAchievement accepts steps only in order.
 */
#include "records/progress.h"

#include <algorithm>

#include "records/quests/quest_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"

namespace Viza {

namespace {

// The lookup goes through a const map, so asking for a missing counter doesn't create it.
template <class Number>
Number ValueOrZero(const OrderedMap<std::string, Number>& counters, std::string_view name) {
  const Number* value = counters.Find(std::string(name));
  return value ? *value : 0;
}

// An id counts as a boss only if BossType has a name for it. Other ids fall back to the plain
// counter of the type.
bool IsBoss(int targetId) { return !NameOf(static_cast<BossType>(targetId)).empty(); }

bool IsBossKillCounter(ProgressType type, int targetId) {
  return type == ProgressType::KillBossSpecificCount && IsBoss(targetId);
}

}  // namespace

std::int64_t PlayerGameProgress::GetProgressValue(ProgressType type, int targetId) const {
  return GetProgressValue(NameOf(type), targetId);
}

std::int64_t PlayerGameProgress::GetProgressValue(std::string_view type, int targetId) const {
  if (type == NameOf(ProgressType::KillBossSpecificCount) && IsBoss(targetId))
    return GetBossProgressValue(static_cast<BossType>(targetId));
  return ValueOrZero(progress, type);
}

std::int64_t PlayerGameProgress::GetBossProgressValue(BossType boss) const {
  return ValueOrZero(bossProgress, NameOf(boss));
}

void PlayerGameProgress::Set(ProgressType type, std::int64_t value, int targetId) {
  if (IsBossKillCounter(type, targetId))
    Set(static_cast<BossType>(targetId), value);
  else
    progress[std::string(NameOf(type))] = value;
}

void PlayerGameProgress::Set(BossType boss, std::int64_t value) {
  bossProgress[std::string(NameOf(boss))] = value;
}

// Progress for a particular boss leaves the plain KillBossSpecificCount counter unchanged.
void PlayerGameProgress::AddProgress(ProgressType type, std::int64_t value, int targetId) {
  if (IsBossKillCounter(type, targetId))
    AddProgress(static_cast<BossType>(targetId), value);
  else
    progress[std::string(NameOf(type))] += value;
}

void PlayerGameProgress::AddProgress(BossType boss, std::int64_t value) {
  bossProgress[std::string(NameOf(boss))] += value;
}

std::int64_t PlayerQuestSaga::GetMainQuestStartValue(int id) const {
  return ValueOrZero(mainQuestStartValue, std::to_string(id));
}

bool PlayerQuestSaga::IsMainQuestDone(int id) const { return std::ranges::count(completedMainQuest, id) > 0; }

std::vector<const MainQuest*> PlayerQuestSaga::GetNextMainQuest(const QuestBundle& bundle) const {
  std::vector<const MainQuest*> next;
  for (const MainQuest& quest : bundle.mainQuests) {
    if (!IsMainQuestDone(quest.id)) next.push_back(&quest);
    // While nothing is completed, the first pass has just added the bundle's first quest, so the
    // loop stops there, whatever that quest's questSequence is.
    if (completedMainQuest.empty()) return next;
  }
  // Quests with equal questSequence keep their order in the bundle.
  std::ranges::stable_sort(next, {}, &MainQuest::questSequence);
  return next;
}

std::vector<const MainQuest*> PlayerQuestSaga::GetNextMainQuest() const {
  return GetNextMainQuest(TitleData::instance().questBundle());
}

void PlayerQuestSaga::SetStartValue(const QuestBase& quest, const PlayerGameProgress& progress) {
  // If nothing was ever stored for a quest, its start value reads as 0 and the counter's full
  // value counts.
  if (!quest.recount || !QuestHelper::IsDefinedProgressType(quest.type)) return;
  mainQuestStartValue[std::to_string(quest.id)] =
      progress.GetProgressValue(QuestHelper::QuestTypeToProgressType(quest.type), quest.targetId);
}

int PlayerAchievement::GetStep(AchievementType type) const { return GetStep(NameOf(type)); }
int PlayerAchievement::GetStep(std::string_view type) const { return ValueOrZero(playerAchievement, type); }

bool PlayerAchievement::CheckValidStep(std::string_view type, int stepping) const {
  return GetStep(type) == stepping;
}

// With 2 steps claimed, only stepping 2 is accepted and 3 is stored. A second claim of step 2 then
// fails.
bool PlayerAchievement::AddStep(std::string_view type, int stepping) {
  if (!CheckValidStep(type, stepping)) return false;
  playerAchievement[std::string(type)] = stepping + 1;
  return true;
}

}  // namespace Viza
