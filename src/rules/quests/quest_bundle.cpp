#include "rules/quests/quest_bundle.h"

#include <algorithm>

#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"

namespace Viza {

const DailyQuestShopItemCatalog* QuestBundle::DailyQuestShopItemCatalog() const {
  if (dailyQuestShopItemCatalogs.empty()) return nullptr;
  const int now = TimeHelper::NowTimestamp();
  const auto valid = std::ranges::find_if(dailyQuestShopItemCatalogs,
                                          [&](const auto& catalog) { return catalog.expiredAt > now; });
  return valid == dailyQuestShopItemCatalogs.end() ? &dailyQuestShopItemCatalogs.front() : &*valid;
}

std::string QuestBundle::ToString() const {
  std::string text = "MainQuests:(" + std::to_string(mainQuests.size()) + ")\nDailyQuestGroup:(" +
                     std::to_string(dailyQuestGroups.size()) + ")";
  for (const DailyQuestGroup& group : dailyQuestGroups) {
    text += "\n- [" + std::to_string(group.groupId) + "]\n";
    for (const DailyQuest& quest : group.dailyQuests) text += std::string(NameOf(quest.type)) + " ";
  }
  return text;
}

}  // namespace Viza
