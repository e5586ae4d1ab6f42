#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "records/quests/quest_facts.h"
#include "rules/quests/quest_kinds.h"
#include "rules/quests/quest_types.h"

namespace Viza {

struct PlayerQuestSaga;
struct QuestBase;

namespace QuestHelper {

/// The counter that measures the progress; None for goals that don't depend on a counter.
ProgressType QuestTypeToProgressType(QuestType type);
inline bool IsDefinedProgressType(QuestType type) {
  return QuestTypeToProgressType(type) != ProgressType::None;
}

std::int64_t GetQuestProgress(const PlayerQuestSaga& saga, const QuestBase& quest, const QuestFacts& facts);

/// The name of the boss to defeat; empty for other goals.
std::string_view GetTargetObjectString(QuestType type, int targetId);
std::string GetQuestText(const QuestBase& quest);

std::string GetQuestTypeSprite(QuestType type);
std::string GetNewQuestTypeSprite(NewQuestType type);

}  // namespace QuestHelper
}  // namespace Viza
