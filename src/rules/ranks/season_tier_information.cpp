/*
 * Answers questions about season progress by comparing tier indexes. The last tier has the index
 * tiersCount - 1, hence the additions of 1.
 */
#include "rules/ranks/season_tier_information.h"

#include <algorithm>

namespace Viza {

bool SeasonTierInformation::CheckEarnable(bool pass) const {
  // A track has something to claim while its last claimed index is below the ongoing one, for
  // example 2 below 3.
  return earnedFreeIndex < ongoingEarnIndex || (pass && earnedQuoriIndex < ongoingEarnIndex);
}

bool SeasonTierInformation::CheckCooltiming() const {
  // Without the first comparison, a player at the last tier would seem to wait for a tier that
  // doesn't exist.
  return cooltimingIndex != tiersCount && cooltimingIndex == ongoingEarnIndex + 1;
}

int SeasonTierInformation::GetMinEarnedIndex(bool pass) const {
  return pass ? std::min(earnedQuoriIndex, earnedFreeIndex) : earnedFreeIndex;
}

bool SeasonTierInformation::CheckInsufficientCrowns() const {
  const int earned = std::max(earnedQuoriIndex, earnedFreeIndex);
  return earned + 1 != tiersCount && earned == ongoingEarnIndex;
}

// Takes the lower of both tracks, so one that lags behind prevents completion.
bool SeasonTierInformation::CheckCompleted() const { return GetMinEarnedIndex(true) + 1 == tiersCount; }

std::string SeasonTierInformation::ToString() const {
  return "cooltimingIndex : " + std::to_string(cooltimingIndex) +
         "\nearnableIndex : " + std::to_string(earnableIndex) +
         "\nongoingEarnIndex : " + std::to_string(ongoingEarnIndex);
}

}  // namespace Viza
