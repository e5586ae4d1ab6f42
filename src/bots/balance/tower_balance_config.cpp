#include "bots/balance/tower_balance_config.h"

#include "engine/strict_json.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"

namespace Viza {

static void RequireWithin(int value, int least, int most, const std::string& jsonPath) {
  RequireValid(value >= least && value <= most, jsonPath,
               std::to_string(least) + " to " + std::to_string(most) + ", not " + std::to_string(value));
}

/// Expects one or more values, each from 1 to `most`.
static void RequireWithin(const std::vector<int>& values, int most, const std::string& jsonPath) {
  RequireValid(!values.empty(), jsonPath, "at least one entry");
  for (const int value : values) RequireWithin(value, 1, most, jsonPath);
}

TowerBalanceConfig TowerBalanceConfig::GetConfig(const std::string& json, const std::string& file) {
  constexpr int kMaxClassLevels = 15, kMaxValue = 1'000'000;
  auto config = ReadStrictly<TowerBalanceConfig>(json, file, kAllMembersOptional);
  RequireWithin(config.fireCount, 1, kMaxValue, file + ": fireCount");
  RequireWithin(config.fireCountForCoolTimeLimit, 1, kMaxValue, file + ": fireCountForCoolTimeLimit");
  RequireWithin(config.criticals, kMaxValue, file + ": criticals");
  RequireWithin(config.classLevels, kMaxClassLevels, file + ": classLevels");
  RequireWithin(config.powerUps, Constants::maxVizaUpgradeLevel, file + ": powerUps");
  RequireWithin(config.dots, Constants::maxDotCount, file + ": dots");
  RequireWithin(config.counts, kBoardSlotCount, file + ": counts");
  RequireValid(!config.towers.empty(), file + ": towers", "at least one entry");
  for (std::size_t i = 0; i < config.towers.size(); ++i) {
    const TowerInfo& tower = config.towers[i];
    const std::string jsonPath = file + ": towers." + std::to_string(i);
    RequireValid(!VizaTypeExtensions::InvalidTypes(tower.tower), jsonPath + ".tower", "a tower");
    RequireValid(tower.testTime >= 0 && tower.testTime <= kMaxValue, jsonPath + ".testTime",
                 "0 to " + std::to_string(kMaxValue) + " seconds");
    RequireWithin(tower.dot, 0, Constants::maxDotCount, jsonPath + ".dot");
    RequireWithin(tower.count, 0, kBoardSlotCount, jsonPath + ".count");
  }
  return config;
}

}  // namespace Viza
