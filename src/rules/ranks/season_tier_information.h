#pragma once
#include <string>

namespace Viza {

/// How far the player is on the season's track of rewards; indexes of tiers, -1 when none is taken.
struct SeasonTierInformation {
  int cooltimingIndex = 0;   // the first tier still in its cool time
  int earnableIndex = 0;     // the highest that the crowns reach
  int ongoingEarnIndex = 0;  // the highest that can be taken now
  int tiersCount = 0;
  int earnedQuoriIndex = 0;
  int earnedFreeIndex = 0;

  bool CheckEarnable(bool pass) const;
  bool CheckCooltiming() const;
  int GetMinEarnedIndex(bool pass) const;
  /// All that the crowns reach is taken, and more tiers would follow.
  bool CheckInsufficientCrowns() const;
  bool CheckCompleted() const;  // with the pass's rewards
  std::string ToString() const;
};

}  // namespace Viza
