/*
 * Resets the player's season record and turns it, with the season's tiers and the player's crowns,
 * into the tier indices of a SeasonTierInformation.
 */
#include "records/player_season.h"

#include <algorithm>

#include "rules/title_data.h"

namespace Viza {

int PlayerData_Season::GetMaxRewardIndex(bool isQuori) const {
  const auto& taken = isQuori ? EarnedQuoriRewards : EarnedFreeRewards;
  return taken.empty() ? -1 : std::ranges::max(taken);
}

// Members left out of the initializer take their defaults, so the pass, crowns and claimed tiers
// are dropped as well.
void PlayerData_Season::Reset() { *this = {.Number = TitleData::instance().season().number}; }

SeasonTierInformation GetTierInformation(const Season& season, int userCrowns,
                                         const PlayerData_Season* userSeason) {
  SeasonTierInformation information;
  information.cooltimingIndex = userSeason ? season.GetCooltimingTierIndex(userSeason->PassQuori) : 0;
  information.earnableIndex = season.GetEarnableIndex(userCrowns);
  // One below cooltimingIndex, capped by earnableIndex: 3 and 5 give 2, 3 and 1 give 1. Without a
  // record, it is at most -1.
  information.ongoingEarnIndex = std::min(information.cooltimingIndex - 1, information.earnableIndex);
  information.tiersCount = static_cast<int>(season.tiers.size());
  information.earnedQuoriIndex = userSeason ? userSeason->GetMaxRewardIndex(true) : 0;
  information.earnedFreeIndex = userSeason ? userSeason->GetMaxRewardIndex(false) : 0;
  return information;
}

}  // namespace Viza
