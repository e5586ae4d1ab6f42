#include "battle/core/towers/kinds/projectile_tower.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Slow and heavy. What an arrow has left after a kill, it carries on to the next one behind.
class Arrow : public ProjectileTower {
  TowerStats Stats() const override { return {5, 0, 0, 300, 40, 625}; }

  void Fire(int point, Monster* monster, int powerUp) override {
    if (!monster || IsSilenced()) return;
    BulletLogic bullet = NewBullet(point, *monster, powerUp);
    bullet.look = "Bullet/Arrow";
    Shoot(bullet, CriticalizeDamage(GetDamage(powerUp)));
  }
  void Hit(Head& head, Monster& target, int powerUp, Vec2 position) override {
    Monster* next = target.HP < head.currentDamage
                        ? NextBehind(target, position, Constants::arrowRicochetRange)
                        : nullptr;
    if (!next) return Damage(head, target, head.currentDamage, position);
    const std::int64_t spent = target.HP;
    Damage(head, target, spent, position);
    head.currentDamage -= spent;
    FlyOn(head, position, {.targetMonster = next, .powerUp = powerUp, .look = "Bullet/Arrow"});
  }
};
const TowerFactory::Entry<Arrow> s_arrow{VizaType::Arrow};

}  // namespace
}  // namespace Viza
