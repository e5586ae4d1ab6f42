#include "battle/core/monsters/monster.h"
#include "battle/core/towers/kinds/lightning_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Its lightning strikes up to three monsters, with less damage from one to the next. They take the damage
/// after a short delay.
class Electric : public LightningTower {
 public:
  Electric() : LightningTower({"Effect/ElectricField", "Effect/Electric", "Effect/LightningBolt"}, 1.6f) {}

 private:
  static constexpr UpgradeValue<int> kElectricDamage{90, 9, 60};

  TowerStats Stats() const override { return {2.7f, -0.06f, 0, 90, 9, 30}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::ElectricDamage, kElectricDamage);
  }
  int MaxTargets() const override { return 3; }
  void StrikeTarget(Monster& monster, int targetIndex, int powerUp) override {
    const std::int64_t electric = BuffedDamageOf(kElectricDamage, powerUp);
    const auto part = [=](float rate) {
      return static_cast<std::int64_t>(std::ceil(static_cast<float>(electric) * rate));
    };
    const Hit hit = CriticalizeDamage(targetIndex == 0   ? electric + GetDamage(powerUp)
                                      : targetIndex == 1 ? part(0.7f)
                                                         : part(0.3f));
    monster.DamageWithDelay(hit.damage, hit.isCritical, 0.1f, vizaType, player);
  }
};
const TowerFactory::Registration<Electric> s_electric{VizaType::Electric};

}  // namespace
}  // namespace Viza
