#pragma once
#include <vector>

#include "rules/rewards/chest.h"

/// The trophy road, a series of rewards for reaching a number of trophies, and the player's position on it.
namespace Viza::TrophyRoad {

/// The part of the trophy road between two rewards.
struct Segment {
  const TrophyReward* lastReached = nullptr;  // the last reward reached; null at the start
  const TrophyReward* next = nullptr;         // the next reward; null at the end
  int StartTrophies() const { return lastReached ? lastReached->trophy : 0; }
};
Segment SegmentOf(const std::vector<TrophyReward>& rewards, int trophies);

/// The position in units of rewards: 2.5 is half-way between the second and the third.
float GetProgressInRewards(const std::vector<TrophyReward>& rewards, int trophies);

}  // namespace Viza::TrophyRoad
