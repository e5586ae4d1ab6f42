#include "battle/core/battle.h"
#include "battle/core/multiply_decimal.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Does more damage the older it is, up to a maximum.
class Inferno : public NormalTowerBase {
  static constexpr float splashDamageRate = 0.5f;

  TowerStats Stats() const override { return {1, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::MaxAdditionalDamage, MaxAdditionalDamage());
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::TimeToGrowToMaxDamage, TimeToGrowToMaxDamage(), Unit::Seconds);
  }
  double State() const override {
    const int powerUp = GetTowerPowerUp();
    const std::int64_t maxDamage =
        NormalTowerBase::GetDamage(powerUp) + BuffedDamageOf(MaxAdditionalDamage(), powerUp);
    return maxDamage < 1 ? 0 : static_cast<double>(GetDamage(powerUp)) / static_cast<double>(maxDamage);
  }
  VizaLook Look() const override { return {.glow = GetAdditionalDamageRate(GetTowerPowerUp())}; }

  UpgradeValue<int> MaxAdditionalDamage() const { return {tdFactor.bmad, tdFactor.clmad, tdFactor.pumad}; }
  UpgradeValue<float> TimeToGrowToMaxDamage() const { return {tdFactor.btime, -1, -2}; }
  float GetAdditionalDamageRate(int powerUp) const {
    const int age = GetBattle().GSM->GameTimestamp() - creationServerTimestamp;
    return std::clamp(static_cast<float>(age) / 1000 / ValueOf(TimeToGrowToMaxDamage(), powerUp), 0.0f, 1.0f);
  }
  std::int64_t GetDamage(int powerUp) const override {
    const auto maxAdditionalDamage = static_cast<float>(BuffedDamageOf(MaxAdditionalDamage(), powerUp));
    return static_cast<std::int64_t>(GetAdditionalDamageRate(powerUp) * maxAdditionalDamage) +
           NormalTowerBase::GetDamage(powerUp);
  }

  void Attack(Monster& target, int powerUp) override {
    NormalTowerBase::Attack(target, powerUp);
    AttackSplash(target, Constants::fireSplashRadius, Constants::fireSplashRadius, powerUp,
                 MultiplyDecimal(splashDamageRate, GetDamage(powerUp)));
  }

  const ConstantsInfernoFactor& tdFactor = Tuning().towers.inferno;
};
const TowerFactory::Registration<Inferno> s_inferno{VizaType::Inferno};

}  // namespace
}  // namespace Viza
