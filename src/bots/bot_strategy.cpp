#include "bots/bot_strategy.h"

#include "bots/bot_brain_skills.h"
#include "engine/strict_json.h"
#include "rules/towers/viza_type.h"

namespace Viza {

template <class E>
static void RequireNames(const std::vector<std::string>& names, const std::string& jsonPath,
                         std::string_view kind) {
  for (std::size_t i = 0; i < names.size(); ++i)
    RequireValid(ValueOf<E>(names[i]).has_value(), jsonPath + "." + std::to_string(i),
                 std::string(kind) + ", not " + names[i]);
}

void RequireKnownNames(const BotStrategy& strategy, const std::string& jsonPath) {
  RequireNames<VizaType>(strategy.noPowerups, jsonPath + ".noPowerups", "a tower");
  RequireNames<VizaType>(strategy.noMerges, jsonPath + ".noMerges", "a tower");
  RequireNames<VizaType>(strategy.jokerPreferences, jsonPath + ".jokerPreferences", "a tower");
  RequireNames<VizaType>(strategy.mergeAlways, jsonPath + ".mergeAlways", "a tower");
  RequireNames<BotSkillStrategyType>(strategy.skills, jsonPath + ".skills", "OnDanger, OnBoss or OnAlways");
}

}  // namespace Viza
