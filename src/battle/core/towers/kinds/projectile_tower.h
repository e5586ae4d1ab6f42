#pragma once
#include <deque>

#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// A die whose projectiles have their own damage and may fly on after a hit.
class ProjectileTower : public NormalTowerBase {
 protected:
  /// A projectile. The object is reused after the projectile has ended.
  struct Projectile final : IBulletOwner {
    explicit Projectile(ProjectileTower& owner) : tower(owner) {}
    void Ready(TowerBase::Hit damage) {
      currentDamage = damage.damage;
      isCritical = damage.isCritical;
      IsShooted = true;
    }
    void PlayAttackSound() override { tower.PlayAttackSound(); }
    void Done() override { IsShooted = false; }
    void Attack(Monster& target, int powerUp) override { tower.Hit(*this, target, powerUp); }
    ProjectileTower& tower;
    std::int64_t currentDamage = 0;
    bool isCritical = false;
    int leftChance = 0;  // a boomerang's remaining hits
    bool IsShooted = false;
  };
  virtual void Hit(Projectile& projectile, Monster& target, int powerUp) = 0;

  Projectile& Shoot(BulletLogic bullet, TowerBase::Hit damage);
  /// Makes the projectile fly on from the monster that it has hit. Sets the bullet's owner, source and
  /// colour; the caller sets the other values.
  void ContinueFlight(Projectile& projectile, const Monster& from, BulletLogic bullet);
  /// Returns the next monster behind the target on the path. Null if there is none, or if it is further away
  /// than `range`.
  Monster* FindNextMonsterBehind(const Monster& target, float range) const;

 private:
  std::deque<Projectile> quiver;
};

}  // namespace Viza
