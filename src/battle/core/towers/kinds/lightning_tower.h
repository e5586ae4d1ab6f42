#pragma once
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// Its shots are lightnings: they strike at once, the target first and then one after the other behind it.
class LightningTower : public NormalTowerBase {
 protected:
  struct Looks {
    const char *field, *spark, *bolt;
    float sparkSize;
  };
  explicit LightningTower(const Looks& looks) : m_looks(looks) {}
  bool HasCannon() const final { return false; }
  void Fire(int point, Monster* monster, int powerUp) final;

  virtual int Links() const = 0;  // as many monsters can be struck
  /// The target is link 0.
  virtual void StrikeLink(Monster& monster, int link, int powerUp) = 0;

 private:
  const Looks m_looks;
};

}  // namespace Viza
