#pragma once
#include <string>
#include <vector>

#include "engine/describe.h"

namespace Viza {

/// How a bot plays. Its lists of towers contain names of VizaType.
struct BotStrategy {
  std::string type;  // "pelk": the play service decides; otherwise the bot itself
  // Towers that the bot normally doesn't power up or merge, if it decides itself
  std::vector<std::string> noPowerups, noMerges;
  std::vector<std::string> jokerPreferences;
  std::vector<std::string> mergeAlways;  // merged even with several pips, or if `noMerges` contains them
  std::vector<std::string> skills;       // when to cast the king's skill: names of BotSkillStrategyType
};
BOOST_DESCRIBE_STRUCT(BotStrategy, (), (type, noPowerups, noMerges, jokerPreferences, mergeAlways, skills))

/// Throws an exception that contains `jsonPath` if the strategy contains an unknown name.
void RequireKnownNames(const BotStrategy& strategy, const std::string& jsonPath);

}  // namespace Viza
