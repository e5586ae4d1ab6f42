#pragma once
#include <cmath>

#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// A die whose damage grows with a counter of its owner. `BalanceValues` is the type of its balance values.
template <class BalanceValues>
class ComboTower : public NormalTowerBase {
 protected:
  explicit ComboTower(const BalanceValues& factor) : tdFactor(factor) {}
  virtual int Counter() const = 0;

  TowerStats Stats() const override { return {1, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  UpgradeValue<int> DamagePerCombo() const { return {tdFactor.bcd, tdFactor.clcd, tdFactor.pucd}; }
  UpgradeValue<float> Exponential() const { return {tdFactor.be, tdFactor.cle, tdFactor.pue}; }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::Exponential, Exponential(), Unit::Float);
  }
  VizaLook Look() const override { return {.shownNumber = Counter()}; }
  double State() const override { return Counter(); }

  std::int64_t GetDamage(int powerUp) const override {
    const int counter = player ? Counter() : 1;
    const auto power = static_cast<std::int64_t>(std::pow(counter, double{ValueOf(Exponential(), powerUp)}));
    return GetAttackBuffedDamage(ValueOf(DamagePerCombo(), powerUp) * power) +
           NormalTowerBase::GetDamage(powerUp);
  }

  const BalanceValues& tdFactor;
};

}  // namespace Viza
