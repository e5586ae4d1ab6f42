#pragma once
#include <string>
#include <vector>

#include "engine/describe.h"

namespace Viza {

/// How a bot plays, from the configuration files. Towers and skills are identified by the names of their
/// enumerators.
struct BotStrategy {
  std::string type;  // "pelk": the play service decides; otherwise the bot itself
  // Only for bots that decide themselves: the towers that they don't power up or merge
  std::vector<std::string> noPowerups, noMerges;
  std::vector<std::string> jokerPreferences;
  std::vector<std::string> mergeAlways;  // merged regardless of their pips
  std::vector<std::string> skills;       // names of BotSkillStrategyType
};
BOOST_DESCRIBE_STRUCT(BotStrategy, (), (type, noPowerups, noMerges, jokerPreferences, mergeAlways, skills))

/// Throws an exception that contains `place` if a name doesn't exist. With such a name, the bot would do
/// nothing in its battles.
void ExpectKnownNames(const BotStrategy& strategy, const std::string& place);

}  // namespace Viza
