#pragma once
#include <string>
#include <string_view>

#include "engine/ordered_map.h"

namespace Viza {

class Database;

/// The ids of the trophy road's steps whose rewards a player has claimed, each with the step's number of
/// trophies. Clients identify a step by this number.
using ClaimedSteps = OrderedMap<std::string, int>;
inline constexpr std::string_view kClaimedStepsKey = ".taken_steps";

/// Updates the players' claimed steps to the current trophy road. Operators may have changed the trophies of
/// a step since the last start. A removed step stays claimed, in case it comes back. Also converts records
/// from before version 1.1.
void MigratePlayerRecords(Database& database);

}  // namespace Viza
