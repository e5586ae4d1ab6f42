/*
 * Removes at most one claim for each number passed in, and skips numbers that have no claim.
 */
#include "records/player_records.h"

#include <algorithm>

namespace Viza {

void PlayerData_Earned::ResetTrophies(const std::vector<int>& trophies) {
  for (const int trophy : trophies)
    if (const auto claimed = std::ranges::find(trophyReward, trophy); claimed != trophyReward.end())
      trophyReward.erase(claimed);
}

}  // namespace Viza
