#pragma once
#include <vector>

namespace Viza {

class Database;
struct GarageTrophyReward;

/// Who has taken a step of the trophy road keeps it as taken when the operator has moved or changed it since
/// the last start: accounts know it by its trophies, and it would pay twice. What is new in its place pays.
/// Who has taken one that is gone has it below 0 in his list, until it comes back.
void FollowMovedSteps(Database& database, const std::vector<GarageTrophyReward>& road);

}  // namespace Viza
