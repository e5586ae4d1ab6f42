#pragma once
#include <string>
#include <string_view>

#include "engine/ordered_map.h"

namespace Viza {

class Database;

/// The steps of the trophy road that a player has taken: their ids, and the trophies at which they stood
/// last. Games know only those trophies.
using TakenSteps = OrderedMap<std::string, int>;
inline constexpr std::string_view kTakenSteps = ".taken_steps";

/// At each start the operator may have moved the steps: games find those that a player has taken where they
/// stand now. One that is gone stays taken for when it comes back.
void FollowContent(Database& database);

}  // namespace Viza
