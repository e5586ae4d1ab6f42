#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "rules/towers/tower_types.h"

namespace Viza {

class NormalTowerBase;

/// A statistic of a tower, with what each class level and each power-up adds.
struct VizaUpgradeProperty {
  std::string_view title;
  std::string sprite;
  float value = 0, upgradeValue = 0, powerUpValue = 0;
  Common::Unit unit{}, upgradeUnit{};
};

/// Returns the attack speed, the damage and up to three additional values of the tower. Missing ones are
/// empty. Without `currentDamage`, the basic damage is used.
std::array<std::optional<VizaUpgradeProperty>, 5> GetVizaUpgradeProperties(
    const NormalTowerBase& tower, int powerUp, std::optional<std::int64_t> currentDamage);

}  // namespace Viza
