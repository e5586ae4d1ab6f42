#include "bots/balance/tower_balance_config.h"

#include "engine/strict_json.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"

namespace Viza {

static constexpr int kSlots = Constants::vizaFieldRow * Constants::vizaFieldColumnForBattle;

static void ExpectWithin(int value, int least, int most, const std::string& place) {
  RequireValid(value >= least && value <= most, place,
               std::to_string(least) + " to " + std::to_string(most) + ", not " + std::to_string(value));
}

/// Expects one or more values, each from 1 to `most`.
static void ExpectWithin(const std::vector<int>& values, int most, const std::string& place) {
  RequireValid(!values.empty(), place, "at least one entry");
  for (const int value : values) ExpectWithin(value, 1, most, place);
}

TowerBalanceConfig TowerBalanceConfig::GetConfig(const std::string& json, const std::string& file) {
  constexpr int kMostClassLevels = 15, kAny = 1'000'000;
  auto config = ReadStrictly<TowerBalanceConfig>(json, file, kMayLackAll);
  ExpectWithin(config.fireCount, 1, kAny, file + ": fireCount");
  ExpectWithin(config.fireCountForCoolTimeLimit, 1, kAny, file + ": fireCountForCoolTimeLimit");
  ExpectWithin(config.criticals, kAny, file + ": criticals");
  ExpectWithin(config.classLevels, kMostClassLevels, file + ": classLevels");
  ExpectWithin(config.powerUps, Constants::maxVizaUpgradeLevel, file + ": powerUps");
  ExpectWithin(config.dots, Constants::maxDotCount, file + ": dots");
  ExpectWithin(config.counts, kSlots, file + ": counts");
  RequireValid(!config.towers.empty(), file + ": towers", "at least one entry");
  for (std::size_t i = 0; i < config.towers.size(); ++i) {
    const TowerInfo& tower = config.towers[i];
    const std::string place = file + ": towers." + std::to_string(i);
    RequireValid(!VizaTypeExtensions::InvalidTypes(tower.tower), place + ".tower", "a tower");
    RequireValid(tower.testTime >= 0 && tower.testTime <= kAny, place + ".testTime",
                 "0 to " + std::to_string(kAny) + " seconds");
    ExpectWithin(tower.dot, 0, Constants::maxDotCount, place + ".dot");
    ExpectWithin(tower.count, 0, kSlots, place + ".count");
  }
  return config;
}

}  // namespace Viza
