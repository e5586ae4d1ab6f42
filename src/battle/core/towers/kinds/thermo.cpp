#include "battle/core/battle.h"
#include "battle/core/multiply_decimal.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Does the most damage when it is new. The damage then falls gradually to a tenth.
class Thermo : public NormalTowerBase {
  static constexpr float splashDamageRate = 0.2f, minDamageRate = 0.1f;

  TowerStats Stats() const override { return {1, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::DamageReduction, UpgradeValue{tdFactor.drr}, Unit::Percent);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::SplashDamage, UpgradeValue{splashDamageRate}, Unit::Percent);
  }
  double State() const override { return damageRate; }
  VizaLook Look() const override { return {.glow = damageRate}; }

  void OnFrame(float frameTime) override {
    NormalTowerBase::OnFrame(frameTime);
    const int age = GetBattle().GSM->GameTimestamp() - creationServerTimestamp;
    damageRate = std::max(minDamageRate, 1 - tdFactor.drr * static_cast<float>(age) / 1000);
  }
  std::int64_t GetDamage(int powerUp) const override {
    return MultiplyDecimal(damageRate, NormalTowerBase::GetDamage(powerUp));
  }

  void Attack(Monster& target, int powerUp) override {
    NormalTowerBase::Attack(target, powerUp);
    AttackSplash(target, Constants::fireSplashRadius, Constants::fireSplashRadius, powerUp,
                 MultiplyDecimal(splashDamageRate, GetDamage(powerUp)));
  }

  float damageRate = 1;
  const ConstantsThermoFactor& tdFactor = Tuning().towers.thermo;
};
const TowerFactory::Registration<Thermo> s_thermo{VizaType::Thermo};

}  // namespace
}  // namespace Viza
