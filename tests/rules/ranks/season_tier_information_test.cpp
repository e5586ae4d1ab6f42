#include "rules/ranks/season_tier_information.h"

#include <gtest/gtest.h>

namespace Viza {

TEST(SeasonTierInformation, DeterminesClaimableRewards) {
  SeasonTierInformation tiers{.cooltimingIndex = 4,
                              .earnableIndex = 3,
                              .ongoingEarnIndex = 3,
                              .tiersCount = 10,
                              .earnedQuoriIndex = 1,
                              .earnedFreeIndex = 3};
  EXPECT_FALSE(tiers.CheckEarnable(false)) << "without the pass, its rewards must not count";
  EXPECT_TRUE(tiers.CheckEarnable(true));
  EXPECT_TRUE(tiers.CheckCooltiming());
  EXPECT_TRUE(tiers.CheckInsufficientCrowns());
  EXPECT_FALSE(tiers.CheckCompleted());
  EXPECT_EQ(tiers.GetMinEarnedIndex(true), 1);
  EXPECT_EQ(tiers.GetMinEarnedIndex(false), 3);

  tiers = {.cooltimingIndex = 10,
           .earnableIndex = 9,
           .ongoingEarnIndex = 9,
           .tiersCount = 10,
           .earnedQuoriIndex = 9,
           .earnedFreeIndex = 9};
  EXPECT_FALSE(tiers.CheckCooltiming());
  EXPECT_FALSE(tiers.CheckInsufficientCrowns());
  EXPECT_TRUE(tiers.CheckCompleted());
}

}  // namespace Viza
