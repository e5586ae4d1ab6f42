#include "services/rooms/master_monitor.h"

#include <gtest/gtest.h>

namespace Viza {
namespace {

using enum GameState;

class MasterMonitorTest : public testing::Test {
 protected:
  MasterMonitorTest() {
    monitor.SetMaster(1, now);
    ReportPhase(Starting, 0);
  }
  void ReportPhase(GameState state, int progress, int bosses = 0) {
    monitor.OnPhaseReported({.gameState = state,
                             .currentStateProgress = progress,
                             .waveRound = 1,
                             .startServerTimestamp = 1'000,
                             .endServerTimestamp = 21'000,
                             .spawnedBossCountInWave = bosses},
                            100'000, now);
  }
  enum MonsterActivity { Standing, Moving, SometimesAbsent };
  /// Returns the number of seconds until IsStalled returns true.
  std::int64_t CountSecondsUntilStalled(MonsterActivity monsters) {
    const std::int64_t begin = now;
    monitor.OnMonstersChanged(false, now);
    for (; !monitor.IsStalled(now); now += 1'000)
      if (monsters != Standing)
        monitor.OnMonstersChanged(monsters == SometimesAbsent && now / 1'000 % 3 == 0, now);
    return (now - begin) / 1'000;
  }

  std::int64_t now = 50'000;
  MasterMonitor monitor;
};

TEST_F(MasterMonitorTest, LimitsTheDurationOfEachPhase) {
  ReportPhase(SelectingBoss, 1);
  EXPECT_EQ(CountSecondsUntilStalled(Moving), 13);
  ReportPhase(Wave, 2);
  EXPECT_EQ(CountSecondsUntilStalled(Moving), 310) << "fighting a boss may take long";
  ReportPhase(Wave, 3);
  ReportPhase(Boss, 2);
  EXPECT_EQ(CountSecondsUntilStalled(Standing), 15);
  ReportPhase(Ending, 0);
  EXPECT_EQ(CountSecondsUntilStalled(Moving), 13) << "the result should arrive soon";
}

/// When a wave is over and no monsters are left, the master must report the next phase within seconds.
TEST_F(MasterMonitorTest, DetectsAnUnreportedEndOfAWave) {
  ReportPhase(Wave, 2);
  EXPECT_NEAR(CountSecondsUntilStalled(SometimesAbsent), 20 + 13, 3);
  ReportPhase(Wave, 2, 1);  // a boss has come
  EXPECT_GT(CountSecondsUntilStalled(Moving), 300);
}

TEST_F(MasterMonitorTest, ReportsALongFightOnlyOnce) {
  ReportPhase(Boss, 2);
  now += 119'000;
  ReportPhase(Boss, 2, 1);  // the appearance of a boss doesn't start a new fight
  EXPECT_FALSE(monitor.IsFightTooSlow(now));
  now += 1'000;
  EXPECT_TRUE(monitor.IsFightTooSlow(now));
  monitor.SetMaster(2, now);
  ReportPhase(Boss, 2, 2);
  now += 200'000;
  EXPECT_FALSE(monitor.IsFightTooSlow(now)) << "the new master didn't cause the long fight";
}

TEST_F(MasterMonitorTest, GivesNoExtraTimeForARepeatedPhase) {
  ReportPhase(SelectingBoss, 1);
  for (int i = 0; i < 3; ++i) {
    now += 4'000;
    ReportPhase(i % 2 == 0 ? SelectingBoss : Starting, 1);
  }
  EXPECT_EQ(CountSecondsUntilStalled(Moving), 1);
  monitor.SetMaster(2, now);
  EXPECT_FALSE(monitor.IsMasterResponsibleForPhase());
  EXPECT_EQ(CountSecondsUntilStalled(Moving), 13) << "the new master should get the full time";
}

}  // namespace
}  // namespace Viza
