#pragma once
#include <functional>
#include <iosfwd>
#include <memory>
#include <string>
#include <vector>

#include "bots/balance/tower_balance_config.h"

namespace Viza {

class Battle;

/// The settings of one measurement.
struct TowerTest {
  TowerBalanceConfig::TowerInfo tower;
  int critical = 120, classLevel = 1, powerUp = 1, dot = 1, count = 1;
};

/// Returns the damage per second, divided by the number of towers and by their pips. Each measurement has its
/// own battle, so it doesn't depend on earlier ones.
float MeasureDPSPerPip(const TowerTest& test, const TowerBalanceConfig& config);

// ---- The steps of a measurement, and whole balance runs
/// Creates a battle in an offline room. The tower is in the first slot of the hand.
std::unique_ptr<Battle> MakeTestBattle(const TowerTest& test);
float SecondsUntilMonsters(const TowerTest& test);
/// Places the towers row by row.
void PlaceTestTowers(Battle& battle, const TowerTest& test);
/// Seconds to wait after placing the towers, because their first shots need time to hit.
inline constexpr float kSecondsUntilHits = 1;
/// Starts counting, and returns for how many seconds the damage has to be counted.
float StartMeasurement(Battle& battle, const TowerTest& test, const TowerBalanceConfig& config);
float FinishMeasurement(Battle& battle, const TowerTest& test, float seconds);

/// Returns a test for every combination of the configuration's values. All tests use the given critical
/// damage.
std::vector<TowerTest> MakeTests(const TowerBalanceConfig& config, int critical);

/// Measures every combination of the configuration, and writes a line of comma-separated values for each.
void RunTowerBalance(const TowerBalanceConfig& config, const std::string& title, std::ostream& out,
                     int threads, const std::function<void(int done)>& progress);

}  // namespace Viza
