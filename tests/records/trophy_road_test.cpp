#include "records/trophy_road.h"

#include <gtest/gtest.h>

namespace Viza {
namespace {

TEST(TrophyRoad, FindsTheSegmentBetweenTwoRewards) {
  const std::vector<TrophyReward> rewards{{.trophy = 100}, {.trophy = 300}, {.trophy = 300}, {.trophy = 400}};
  const struct {
    int trophies, from, to;  // `to` is 0 if there is no next reward
    float place;
  } cases[] = {
      {0, 0, 100, 0},     {50, 0, 100, 0.5f},    {100, 100, 300, 1},
      {300, 300, 400, 3}, {350, 300, 400, 3.5f}, {999, 400, 0, 4},
  };
  for (const auto& [trophies, from, to, place] : cases) {
    const TrophyRoad::Segment segment = TrophyRoad::SegmentOf(rewards, trophies);
    EXPECT_EQ(segment.StartTrophies(), from) << trophies;
    EXPECT_EQ(segment.next ? segment.next->trophy : 0, to) << trophies;
    EXPECT_EQ(TrophyRoad::GetProgressInRewards(rewards, trophies), place) << trophies;
  }
  EXPECT_EQ(TrophyRoad::GetProgressInRewards({}, 70), 0);
}

}  // namespace
}  // namespace Viza
