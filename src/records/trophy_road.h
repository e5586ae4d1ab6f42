#pragma once
#include <vector>

#include "rules/rewards/chest.h"

/// The road of rewards for reaching trophies: where a player stands on it.
namespace Viza::TrophyRoad {

/// The part of the road that holds a number of trophies.
struct Segment {
  const TrophyReward* left = nullptr;   // the last reward that is reached; null at the start
  const TrophyReward* right = nullptr;  // the next; null at the end
  int From() const { return left ? left->trophy : 0; }
};
Segment SegmentOf(const std::vector<TrophyReward>& rewards, int trophies);

/// Counted in rewards: 2.5 lies half-way between the second and the third.
float PlaceOf(const std::vector<TrophyReward>& rewards, int trophies);

}  // namespace Viza::TrophyRoad
