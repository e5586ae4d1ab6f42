#pragma once
#include <string>
#include <string_view>

#include "engine/ordered_map.h"

namespace Viza {

class Database;

/// The ids of the steps of the trophy road that a player has taken, each with the trophies of the step. Games
/// know a step only by its trophies.
using TakenSteps = OrderedMap<std::string, int>;
inline constexpr std::string_view kTakenSteps = ".taken_steps";

/// Updates the accounts to the current trophy road. Operators may have moved steps since the last start, and
/// the games must still recognise those that a player has taken. A step that was removed stays taken, in case
/// it comes back.
void FollowContent(Database& database);

}  // namespace Viza
