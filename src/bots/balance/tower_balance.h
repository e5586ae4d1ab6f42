#pragma once
#include <functional>
#include <iosfwd>
#include <memory>
#include <string>
#include <vector>

#include "bots/balance/tower_balance_config.h"

namespace Viza {

class Battle;

/// One measurement of a balance run.
struct TowerTest {
  TowerBalanceConfig::TowerInfo tower;
  int critical = 120, classLevel = 1, powerUp = 1, dot = 1, count = 1;
};

/// The damage that each pip does in a second. Each measurement has a battle of its own, so that none depends
/// on those before it.
float MeasureDPS(const TowerTest& test, const TowerBalanceConfig& config);

// ---- Its steps, for whoever looks on
/// A battle in a room for one. The tower lies in the hand's first slot.
std::unique_ptr<Battle> MakeTestBattle(const TowerTest& test);
float SecondsUntilMonsters(const TowerTest& test);
/// Row by row, once monsters have come.
void PlaceTestTowers(Battle& battle, const TowerTest& test);
/// A shot flies that long. From then on each pause between two of them brings one hit, and whoever shoots
/// seldom isn't told too low.
inline constexpr float kSecondsUntilHits = 1;
/// Gives the seconds for which the damage counts.
float BeginToCount(Battle& battle, const TowerTest& test, const TowerBalanceConfig& config);
float TakeDPS(Battle& battle, const TowerTest& test, float seconds);

/// Every combination of a configuration for one critical damage.
std::vector<TowerTest> TestsOf(const TowerBalanceConfig& config, int critical);

/// Measures every combination of a configuration, and writes a line of comma-separated values for each.
void RunTowerBalance(const TowerBalanceConfig& config, const std::string& title, std::ostream& out,
                     int threads, const std::function<void(int done)>& progress);

}  // namespace Viza
