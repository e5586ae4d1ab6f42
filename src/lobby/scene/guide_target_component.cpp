#include "lobby/scene/guide_target_component.h"

#include <sstream>

#include "lobby/quests/quest_type_extension.h"
#include "rules/quests/quest_kinds.h"

namespace Viza {

REGISTER_COMPONENT(GuideTargetComponent);

QuestTypes QuestTypes::FromText(std::string_view names) {
  QuestTypes types;
  std::istringstream words{std::string(names)};
  for (std::string word; words >> word;) types.list.push_back(Engine::FromText<QuestType>(word));
  return types;
}

std::vector<std::string> GuideTargetComponent::GetPanelTypeStrings() const {
  std::vector<std::string> keys;
  for (const QuestType type : questTypes.list) keys.push_back(GetTypeString(type));
  return keys;
}

}  // namespace Viza
