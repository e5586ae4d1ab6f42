#pragma once
#include <string>

namespace Viza {

/// The player's progress on the season's reward tracks. Except for `tiersCount`, the values are tier indexes;
/// -1 means none.
struct SeasonTierInformation {
  int cooltimingIndex = 0;   // the first tier that is still locked by time, or `tiersCount`
  int earnableIndex = 0;     // the highest tier for which the crowns suffice; can be beyond the last tier
  int ongoingEarnIndex = 0;  // the highest tier that is both reached and unlocked
  int tiersCount = 0;
  int earnedQuoriIndex = 0;
  int earnedFreeIndex = 0;

  bool CheckEarnable(bool pass) const;
  bool CheckCooltiming() const;
  int GetMinEarnedIndex(bool pass) const;
  /// Whether `ongoingEarnIndex` is the highest tier with a claimed reward, and the season has further tiers.
  bool CheckInsufficientCrowns() const;
  bool CheckCompleted() const;  // whether all rewards were claimed, also those of the season pass
  std::string ToString() const;
};

}  // namespace Viza
