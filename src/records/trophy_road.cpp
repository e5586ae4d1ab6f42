#include "records/trophy_road.h"

namespace Viza::TrophyRoad {

Segment SegmentOf(const std::vector<TrophyReward>& rewards, int trophies) {
  Segment segment;
  for (const TrophyReward& reward : rewards) {
    if (trophies < reward.trophy) {
      segment.next = &reward;
      break;
    }
    segment.lastReached = &reward;
  }
  return segment;
}

float GetProgressInRewards(const std::vector<TrophyReward>& rewards, int trophies) {
  const Segment segment = SegmentOf(rewards, trophies);
  const auto reached =
      segment.lastReached ? static_cast<float>(segment.lastReached - rewards.data() + 1) : 0.0f;
  if (!segment.next) return reached;
  const int length = segment.next->trophy - segment.StartTrophies();
  return reached + static_cast<float>(trophies - segment.StartTrophies()) / static_cast<float>(length);
}

}  // namespace Viza::TrophyRoad
