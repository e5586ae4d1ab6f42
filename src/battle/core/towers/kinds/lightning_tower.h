#pragma once
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// A die that fires lightning instead of bullets. The lightning strikes the target, and can also strike
/// monsters behind it.
class LightningTower : public NormalTowerBase {
 protected:
  struct Looks {
    const char *field, *spark, *bolt;
    float sparkSize;
  };
  explicit LightningTower(const Looks& looks) : m_looks(looks) {}
  bool HasCannon() const final { return false; }
  void Fire(int point, Monster* monster, int powerUp) final;

  virtual int Links() const = 0;  // the highest number of monsters that are struck
  /// `link` is 0 for the target and grows with each further monster.
  virtual void StrikeLink(Monster& monster, int link, int powerUp) = 0;

 private:
  const Looks m_looks;
};

}  // namespace Viza
