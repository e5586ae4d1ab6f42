#pragma once
#include "battle/core/towers/kinds/pattern_tower.h"

namespace Viza {

/// Base class of dice that get stronger if a line through them is filled with dice of their kind. A second
/// filled line makes them even stronger.
class CrossTower : public PatternTower<ConstantsCrossFactor> {
 protected:
  using PatternTower::PatternTower;
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::BaseAttackDamageIncrease, DamageIncreaseRate(), Unit::Percent);
  }
  VizaLook Look() const override {
    return {.strong = hasFirstLine && hasSecondLine, .isLineFilled = {hasFirstLine, hasSecondLine}};
  }

  void OnVizaFieldUpdated() override {
    hasFirstLine = IsCreatedAndReady() && IsFirstLineFilled();
    hasSecondLine = IsCreatedAndReady() && IsSecondLineFilled();
  }
  virtual bool IsFirstLineFilled() const = 0;
  virtual bool IsSecondLineFilled() const = 0;
  virtual bool HasDamageBonus() const = 0;
  virtual bool HasSpeedBonus() const = 0;

  std::int64_t GetDamage(int powerUp) const override {
    std::int64_t damage = PatternTower::GetDamage(powerUp);
    if (HasDamageBonus())
      damage += static_cast<std::int64_t>(static_cast<float>(damage) * GetDamageIncreaseRate(powerUp));
    return hasFirstLine && hasSecondLine ? damage * dotCount * tdFactor.hm : damage;
  }
  float GetRealCoolTime(int powerUp) const override {
    return HasSpeedBonus() ? 1 / (1 + GetSpeedUpRate(powerUp)) : 1;
  }

  bool hasFirstLine = false, hasSecondLine = false;
};

}  // namespace Viza
