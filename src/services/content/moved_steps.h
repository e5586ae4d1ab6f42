#pragma once
#include <vector>

namespace Viza {

class Database;
struct GarageTrophyReward;

/// Who has taken a step of the trophy road keeps it as taken when the operator has moved it since the last
/// start: it wouldn't be known again by its trophies, and pay twice.
void FollowMovedSteps(Database& database, const std::vector<GarageTrophyReward>& road);

}  // namespace Viza
