#include "battle/ui/towers/viza_upgrade_property.h"

#include "battle/core/towers/normal_tower_base.h"
#include "core/images/picture_names.h"
#include "texts/enum_texts.h"
#include "texts/towers.h"

namespace Viza {

static std::optional<VizaUpgradeProperty> PropertyOf(const AdditionalStat& stat) {
  if (stat.type == AdditionalType::None) return std::nullopt;
  return VizaUpgradeProperty{.title = Texts::vizaInfoAdditionals[stat.type],
                             .sprite = PictureNames::InFolder("stat", stat.type),
                             .value = stat.value,
                             .upgradeValue = stat.classLevelStep,
                             .powerUpValue = stat.powerUpStep,
                             .unit = stat.unit,
                             .upgradeUnit = stat.unit};
}

std::array<std::optional<VizaUpgradeProperty>, 5> GetVizaUpgradeProperties(
    const NormalTowerBase& tower, int powerUp, std::optional<std::int64_t> currentDamage) {
  const TowerStats stats = tower.Stats();
  const std::int64_t damage = currentDamage.value_or(tower.GetDefaultDamage());
  return {VizaUpgradeProperty{.title = Texts::vizaInfoAttackSpeed(),
                              .sprite = "stat/attack_speed",
                              .value = tower.GetVizaInfoCoolTime(powerUp),
                              .upgradeValue = stats.ClassLevelCoolTime,
                              .powerUpValue = stats.PowerUpCoolTime,
                              .unit = Common::Unit::FireInterval,
                              .upgradeUnit = Common::Unit::Float},
          VizaUpgradeProperty{.title = currentDamage ? Texts::vizaInfoDamage() : Texts::vizaInfoBasicDamage(),
                              .sprite = "stat/attack_damage",
                              .value = static_cast<float>(damage),
                              .upgradeValue = static_cast<float>(stats.ClassLevelDamage),
                              .powerUpValue = static_cast<float>(stats.PowerUpDamage),
                              .unit = Common::Unit::Integer,
                              .upgradeUnit = Common::Unit::Integer},
          PropertyOf(tower.AdditionalAlpha()), PropertyOf(tower.AdditionalBeta()),
          PropertyOf(tower.AdditionalGamma())};
}

}  // namespace Viza
