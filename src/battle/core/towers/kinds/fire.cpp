#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Its shots explode.
class Fire : public NormalTowerBase {
  static constexpr UpgradeValue<int> kSplashDamage{30, 2, 15};
  static constexpr UpgradeValue<float> kSplashRange{1, 0.05f, 0.1f};

  TowerStats Stats() const override { return {1, 0, -0.01f, 40, 6, 20}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::SplashDamage, kSplashDamage);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::SplashRange, kSplashRange, Unit::Float);
  }

  /// Includes the damage of the explosions, multiplied by their range as an estimate of how many monsters
  /// they hit.
  std::int64_t GetDPS(int powerUp) const override {
    const float splash =
        ValueOf(kSplashRange, powerUp) * static_cast<float>(BuffedDamageOf(kSplashDamage, powerUp));
    return NormalTowerBase::GetDPS(powerUp) + ToDamagePerSecond(splash, powerUp);
  }

  void Attack(Monster& target, int powerUp) override {
    NormalTowerBase::Attack(target, powerUp);
    const float range = ValueOf(kSplashRange, powerUp);
    AttackSplash(target, range * 0.8f, range, powerUp, BuffedDamageOf(kSplashDamage, powerUp));
  }
};
const TowerFactory::Registration<Fire> s_fire{VizaType::Fire};

}  // namespace
}  // namespace Viza
