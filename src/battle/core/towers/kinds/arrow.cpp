#include "battle/core/towers/kinds/projectile_tower.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Shoots slowly, but does much damage. If an arrow kills a monster, the remaining damage hits the next
/// monster behind it. That monster must be near enough.
class Arrow : public ProjectileTower {
  TowerStats Stats() const override { return {5, 0, 0, 300, 40, 625}; }

  void Fire(int point, Monster* monster, int powerUp) override {
    if (!monster || IsSilenced()) return;
    BulletLogic bullet = NewBullet(point, *monster, powerUp);
    bullet.look = "Bullet/Arrow";
    Shoot(bullet, CriticalizeDamage(GetDamage(powerUp)));
  }
  void Hit(Head& head, Monster& target, int powerUp) override {
    Monster* next =
        target.HP < head.currentDamage ? NextBehind(target, Constants::arrowRicochetRange) : nullptr;
    if (!next) return Strike(target, {head.currentDamage, head.isCritical});
    const std::int64_t spent = target.HP;
    Strike(target, {spent, head.isCritical});
    head.currentDamage -= spent;
    FlyOn(head, target, {.targetMonster = next, .powerUp = powerUp, .look = "Bullet/Arrow"});
  }
};
const TowerFactory::Entry<Arrow> s_arrow{VizaType::Arrow};

}  // namespace
}  // namespace Viza
