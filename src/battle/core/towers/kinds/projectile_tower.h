#pragma once
#include <deque>

#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

/// Its projectiles carry their own damage, and may fly on from what they have hit.
class ProjectileTower : public NormalTowerBase {
 protected:
  /// A projectile; it is used again when it has come to its end.
  struct Head final : IBulletOwner {
    explicit Head(ProjectileTower& owner) : tower(owner) {}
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
    int leftChance = 0;  // hits
    bool IsShooted = false;
  };
  virtual void Hit(Head& head, Monster& target, int powerUp) = 0;

  /// Sends off a projectile in a bullet's place.
  Head& Shoot(BulletLogic bullet, TowerBase::Hit damage);
  /// On from a hit: `bullet` names target, power-up, speed and look.
  void FlyOn(Head& head, const Monster& from, BulletLogic bullet);
  /// The next monster behind on the path, if it is that near.
  Monster* NextBehind(const Monster& target, float range) const;

 private:
  std::deque<Head> quiver;
};

}  // namespace Viza
