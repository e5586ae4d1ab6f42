/*
 * Drives a BattleWatch with a hand-moved clock and checks after how many seconds it says that a
 * battle stands still or a fight takes long. Tell feeds it phases, Patience feeds it road reports,
 * and both use the member now, so time runs on within a test. The order of Tell, SetMaster and
 * clock steps therefore decides the expected numbers.
 */
#include "services/rooms/battle_watch.h"

#include <gtest/gtest.h>

namespace Viza {
namespace {

using enum GameState;

class BattleWatchTest : public testing::Test {
 protected:
  BattleWatchTest() {
    watch.SetMaster(1, now);
    Tell(Starting, 0);
  }
  void Tell(GameState state, int progress, int bosses = 0) {
    watch.HearPhase({.gameState = state,
                     .currentStateProgress = progress,
                     .waveRound = 1,
                     .startServerTimestamp = 1'000,
                     .endServerTimestamp = 21'000,
                     .spawnedBossCountInWave = bosses},
                    100'000, now);
  }
  enum Roads { Still, Walked, EmptyNowAndThen };
  /// Returns the number of seconds until StandsStill returns true.
  std::int64_t Patience(Roads roads) {
    const std::int64_t begin = now;
    watch.HearRoads(false, now);
    // This moves the shared clock, so a later Tell starts where the loop stopped. If the watch
    // never lost patience, the loop wouldn't end.
    for (; !watch.StandsStill(now); now += 1'000)
      if (roads != Still) watch.HearRoads(roads == EmptyNowAndThen && now / 1'000 % 3 == 0, now);
    return (now - begin) / 1'000;
  }

  std::int64_t now = 50'000;
  BattleWatch watch;
};

TEST_F(BattleWatchTest, LimitsTheDurationOfEachPhase) {
  Tell(SelectingBoss, 1);
  EXPECT_EQ(Patience(Walked), 13);
  Tell(Wave, 2);
  EXPECT_EQ(Patience(Walked), 310) << "fighting a boss may take long";
  Tell(Wave, 3);
  Tell(Boss, 2);
  EXPECT_EQ(Patience(Still), 15);
  Tell(Ending, 0);
  EXPECT_EQ(Patience(Walked), 13) << "the result should arrive soon";
}

/// When a wave is over and no monsters are left, the master must report the next phase within seconds.
TEST_F(BattleWatchTest, DetectsAnUnreportedEndOfAWave) {
  Tell(Wave, 2);
  // The 20 is the wave's length in Tell, 21'000 - 1'000 ms. Any result from 30 to 36 passes.
  EXPECT_NEAR(Patience(EmptyNowAndThen), 20 + 13, 3);
  Tell(Wave, 2, 1);  // a boss has come
  EXPECT_GT(Patience(Walked), 300);
}

TEST_F(BattleWatchTest, ReportsALongFightOnlyOnce) {
  Tell(Boss, 2);
  now += 119'000;
  // The fight counts from 50'000, so it has lasted 119 s here and 120 s after the next step.
  Tell(Boss, 2, 1);  // the appearance of a boss doesn't start a new fight
  EXPECT_FALSE(watch.TakesLong(now));
  now += 1'000;
  EXPECT_TRUE(watch.TakesLong(now));
  watch.SetMaster(2, now);
  Tell(Boss, 2, 2);
  now += 200'000;
  EXPECT_FALSE(watch.TakesLong(now)) << "the new master didn't cause the long fight";
}

TEST_F(BattleWatchTest, GivesNoExtraTimeForARepeatedPhase) {
  Tell(SelectingBoss, 1);
  for (int i = 0; i < 3; ++i) {
    now += 4'000;
    Tell(i % 2 == 0 ? SelectingBoss : Starting, 1);
  }
  // Three steps of 4 s have used up 12 of the 13 s, although SelectingBoss and Starting
  // alternated.
  EXPECT_EQ(Patience(Walked), 1);
  watch.SetMaster(2, now);
  EXPECT_FALSE(watch.IsOwnPhase());
  EXPECT_EQ(Patience(Walked), 13) << "the new master should get the full time";
}

}  // namespace
}  // namespace Viza
