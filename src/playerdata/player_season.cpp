/*
 * Finds the highest reward index in the chosen list: {0, 3, 1} gives 3, an empty list -1.
 */
#include "playerdata/player_season.h"

#include <algorithm>

namespace Viza {

int PlayerData_Season::GetMaxRewardIndex(bool isQuori) const {
  const auto& taken = isQuori ? EarnedQuoriRewards : EarnedFreeRewards;
  return taken.empty() ? -1 : std::ranges::max(taken);
}

}  // namespace Viza
