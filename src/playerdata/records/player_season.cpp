/*
 * Finds the highest reward taken, or -1, and begins a new season: all fields but the number return
 * to their defaults, and the cached crowns are reset too.
 */
#include "playerdata/records/player_season.h"

#include <algorithm>

#include "playerdata/changes/player_cache.h"
#include "rules/title_data.h"

namespace Viza {

int PlayerData_Season::GetMaxRewardIndex(bool isQuori) const {
  const auto& taken = isQuori ? EarnedQuoriRewards : EarnedFreeRewards;
  return taken.empty() ? -1 : std::ranges::max(taken);
}

void PlayerData_Season::Reset() {
  *this = {.Number = TitleData::instance().season().number};
  PlayerCache::instance().ResetCrowns();
}

}  // namespace Viza
