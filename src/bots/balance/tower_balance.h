#pragma once
#include <functional>
#include <iosfwd>
#include <string>

#include "bots/balance/tower_balance_config.h"

namespace Viza {

/// One measurement of a balance run.
struct TowerTest {
  TowerBalanceConfig::TowerInfo tower;
  int critical = 120, classLevel = 1, powerUp = 1, dot = 1, count = 1;
};

/// The damage that each pip does in a second. Each measurement has a battle of its own, so that none depends
/// on those before it.
float MeasureDPS(const TowerTest& test, const TowerBalanceConfig& config);

/// Measures every combination of a configuration, and writes a line of comma-separated values for each.
void RunTowerBalance(const TowerBalanceConfig& config, const std::string& title, std::ostream& out,
                     int threads, const std::function<void(int done)>& progress);

}  // namespace Viza
