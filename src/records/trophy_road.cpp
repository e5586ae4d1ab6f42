#include "records/trophy_road.h"

namespace Viza::TrophyRoad {

Segment SegmentOf(const std::vector<TrophyReward>& rewards, int trophies) {
  Segment segment;
  for (const TrophyReward& reward : rewards) {
    if (trophies < reward.trophy) {
      segment.right = &reward;
      break;
    }
    segment.left = &reward;
  }
  return segment;
}

float PositionOf(const std::vector<TrophyReward>& rewards, int trophies) {
  const Segment segment = SegmentOf(rewards, trophies);
  const auto reached = segment.left ? static_cast<float>(segment.left - rewards.data() + 1) : 0.0f;
  if (!segment.right) return reached;
  const int length = segment.right->trophy - segment.StartTrophies();
  return reached + static_cast<float>(trophies - segment.StartTrophies()) / static_cast<float>(length);
}

}  // namespace Viza::TrophyRoad
