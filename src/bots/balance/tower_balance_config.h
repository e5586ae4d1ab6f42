#pragma once
#include <string>
#include <vector>

#include "rules/constants/board.h"
#include "rules/towers/tower_types.h"
#include "rules/waves/wave_tables.h"

namespace Viza {

/// The number of slots on a side's board, and so the highest number of towers in a test.
inline constexpr int kBoardSlotCount = Constants::vizaFieldRow * Constants::vizaFieldColumnForBattle;

/// The towers that a balance run measures, and how. Each list contains the values to test.
struct TowerBalanceConfig {
  struct TowerInfo {
    VizaType tower{};
    bool after5m = false;    // measures the towers as if they were placed five minutes ago
    float testTime = 0;      // length of a test in seconds; 0: depends on the tower's rate of fire
    int count = 0, dot = 0;  // used instead of the values in `counts` and `dots`, unless 0
    TowerBalanceWaveInfo::MonsterDensity density = TowerBalanceWaveInfo::MonsterDensity::Normal;
    std::string desc;
    BOOST_DESCRIBE_CLASS(TowerInfo, (), (tower, after5m, testTime, count, dot, density, desc), (), ())
  };
  int fireCount = 5;  // the default length of a test is `fireCount + 1` cool times
  float coolTimeLimit = 3;
  // Replaces `fireCount` for towers with a cool time above `coolTimeLimit`
  int fireCountForCoolTimeLimit = 2;
  std::vector<int> criticals{150, 500, 1000}, classLevels{1, 5}, powerUps{1, 5}, dots{1, 6}, counts{1, 15};
  std::vector<TowerInfo> towers;

  /// Reads the configuration from `json`, which must contain `towers`. Other missing members keep their
  /// defaults. If a value is invalid, throws an exception that names the file and the member.
  static TowerBalanceConfig GetConfig(const std::string& json, const std::string& file);
  BOOST_DESCRIBE_CLASS(TowerBalanceConfig, (),
                       (fireCount, coolTimeLimit, fireCountForCoolTimeLimit, criticals, classLevels, powerUps,
                        dots, counts, towers),
                       (), ())
};

}  // namespace Viza
