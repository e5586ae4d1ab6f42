#include "rules/ranks/season.h"

#include "fixtures/one_world.h"
#include "player/player_data_ready.h"
#include "records/player_season.h"

namespace Viza {

/// A season with three tiers. The first is open at once, the second after one day, and the third after three
/// days.
class SeasonTest : public OneWorld {
 protected:
  static constexpr int kDay = 86400;

  SeasonTest() {
    season.crownsPerReward = 10;
    season.startTimestamp = 1'700'000'000 - 2 * kDay;
    season.endCooltimeSeconds = kDay;
    season.tiers = {
        {.order = 1}, {.order = 2, .takeUnlockSeconds = kDay}, {.order = 3, .takeUnlockSeconds = 2 * kDay}};
    season.UpdateTierIndexes();
  }

  Season season;
};

TEST_F(SeasonTest, OpensItsTiersWithTime) {
  ASSERT_EQ(season.GetLockedTiers().size(), 1U);
  EXPECT_EQ(season.GetCooltimingTierIndex(false), 2);
  EXPECT_EQ(season.GetCooltimingTierIndex(true), 3);
  EXPECT_EQ(season.GetUnlockSeconds(1), kDay);
  EXPECT_EQ(season.GetUnlockSeconds(9), 3 * kDay);
  season.startTimestamp -= kDay;
  EXPECT_EQ(season.GetCooltimingTierIndex(false), 3);
}

TEST_F(SeasonTest, RunsForAPlayerUntilItsEnd) {
  EXPECT_TRUE(season.ongoing());
  season.startTimestamp -= 2 * kDay;
  EXPECT_FALSE(season.ongoing());
}

TEST_F(SeasonTest, CalculatesThePlayersProgress) {
  PlayerData_Season player{.EarnedFreeRewards = {0, 1}};
  const SeasonTierInformation information = GetTierInformation(season, 35, &player);
  EXPECT_EQ(information.cooltimingIndex, 2);
  EXPECT_EQ(information.earnableIndex, 3);
  EXPECT_EQ(information.ongoingEarnIndex, 1);
  EXPECT_EQ(information.tiersCount, 3);
  EXPECT_EQ(information.earnedFreeIndex, 1);
  EXPECT_EQ(information.earnedQuoriIndex, -1);
  EXPECT_EQ(GetTierInformation(season, 35, nullptr).ongoingEarnIndex, -1);

  EXPECT_EQ(season.GetRemainsCrowns(35), 5);
  season.crownsPerReward = 0;
  EXPECT_EQ(season.GetEarnableIndex(35), 0);
  EXPECT_EQ(season.GetRemainsCrowns(35), 35);
}

}  // namespace Viza
