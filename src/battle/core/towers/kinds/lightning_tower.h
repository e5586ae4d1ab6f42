#pragma once
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// A die that fires lightning instead of bullets. The lightning strikes the target, and can also strike
/// monsters behind it.
class LightningTower : public NormalTowerBase {
 protected:
  struct EffectNames {
    const char *field, *spark, *bolt;
  };
  /// `effectScale` applies to sparks and bolts.
  LightningTower(const EffectNames& effectNames, float effectScale)
      : m_effectNames(effectNames), m_effectScale(effectScale) {}
  bool HasCannon() const final { return false; }
  void Fire(int pipIndex, Monster* monster, int powerUp) final;

  virtual int MaxTargets() const = 0;  // the highest number of monsters that are struck
  /// `targetIndex` is 0 for the target and grows with each further monster.
  virtual void StrikeTarget(Monster& monster, int targetIndex, int powerUp) = 0;

 private:
  const EffectNames m_effectNames;
  const float m_effectScale;
};

}  // namespace Viza
