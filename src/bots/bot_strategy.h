#pragma once
#include <string>
#include <vector>

#include "engine/describe.h"

namespace Viza {

/// How a bot plays, as the configuration files tell it. Towers and skills stand there by the names of their
/// enumerations.
struct BotStrategy {
  std::string type;  // "pelk": the play service decides; anything else: the bot itself
  // What it leaves alone when it decides itself
  std::vector<std::string> noPowerups, noMerges;
  std::vector<std::string> jokerPreferences;
  std::vector<std::string> mergeAlways;  // whatever their pips
  std::vector<std::string> skills;       // when it casts the king's skill
};
BOOST_DESCRIBE_STRUCT(BotStrategy, (), (type, noPowerups, noMerges, jokerPreferences, mergeAlways, skills))

/// Throws, with its place, when a name doesn't exist: a bot that knows it would stand still.
void ExpectKnownNames(const BotStrategy& strategy, const std::string& place);

}  // namespace Viza
