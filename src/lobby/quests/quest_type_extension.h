#pragma once
#include <string>

#include "rules/quests/quest_kinds.h"
#include "rules/quests/quest_types.h"

namespace Viza {

/// Returns the key of the GuideTargetComponent that marks where quests of this type are done.
inline std::string GetTypeString(QuestType type) { return "QuestType" + std::string(NameOf(type)); }

}  // namespace Viza
