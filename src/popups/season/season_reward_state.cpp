/*
 * Derives a reward's state from the tier limits and the player's record, testing first the lock,
 * then earlier claims, then the order of claiming.
 */
#include "popups/season/season_reward_state.h"

#include <algorithm>

#include "records/player_season.h"

namespace Viza {

bool IsNextToEarn(int tierIndex, const SeasonTierInformation& information, const PlayerData_Season& season) {
  return information.CheckEarnable(season.PassQuori) &&
         information.GetMinEarnedIndex(season.PassQuori) + 1 == tierIndex;
}

SeasonRewardState StateOf(int tierIndex, bool isQuori, const SeasonTierInformation& information,
                          const PlayerData_Season& season) {
  // cooltimingIndex is exclusive: a value of 5 unlocks tiers 0 to 4.
  const bool isUnlocked = tierIndex < information.cooltimingIndex && (!isQuori || season.PassQuori);
  if (!isUnlocked) return SeasonRewardState::Locked;
  const auto& earned = isQuori ? season.EarnedQuoriRewards : season.EarnedFreeRewards;
  if (std::ranges::count(earned, tierIndex)) return SeasonRewardState::Earned;
  // If GetMinEarnedIndex() is 2 and something is earnable, tier 3 is Earnable and tier 4 stays
  // Unlocked.
  return IsNextToEarn(tierIndex, information, season) ? SeasonRewardState::Earnable
                                                      : SeasonRewardState::Unlocked;
}

}  // namespace Viza
