#include "bots/bot_strategy.h"

#include "bots/bot_brain_skills.h"
#include "engine/strict_json.h"
#include "rules/towers/viza_type.h"

namespace Viza {

template <class E>
static void ExpectNames(const std::vector<std::string>& names, const std::string& place,
                        std::string_view kind) {
  for (std::size_t i = 0; i < names.size(); ++i)
    RequireValid(ValueOf<E>(names[i]).has_value(), place + "." + std::to_string(i),
                 std::string(kind) + ", not " + names[i]);
}

void ExpectKnownNames(const BotStrategy& strategy, const std::string& place) {
  ExpectNames<VizaType>(strategy.noPowerups, place + ".noPowerups", "a tower");
  ExpectNames<VizaType>(strategy.noMerges, place + ".noMerges", "a tower");
  ExpectNames<VizaType>(strategy.jokerPreferences, place + ".jokerPreferences", "a tower");
  ExpectNames<VizaType>(strategy.mergeAlways, place + ".mergeAlways", "a tower");
  ExpectNames<BotSkillStrategyType>(strategy.skills, place + ".skills", "OnDanger, OnBoss or OnAlways");
}

}  // namespace Viza
