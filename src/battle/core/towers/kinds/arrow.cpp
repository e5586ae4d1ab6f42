#include "battle/core/towers/kinds/projectile_tower.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Shoots slowly, but does much damage. If an arrow kills a monster, the remaining damage hits the next
/// monster behind it. That monster must be near enough.
class Arrow : public ProjectileTower {
  TowerStats Stats() const override { return {5, 0, 0, 300, 40, 625}; }

  void Fire(int pipIndex, Monster* monster, int powerUp) override {
    if (!monster || IsSilenced()) return;
    BulletLogic bullet = AimAndCreateBullet(pipIndex, *monster, powerUp);
    bullet.look = "Bullet/Arrow";
    Shoot(bullet, CriticalizeDamage(GetDamage(powerUp)));
  }
  void Hit(Projectile& projectile, Monster& target, int powerUp) override {
    Monster* next = target.HP < projectile.currentDamage
                        ? FindNextMonsterBehind(target, Constants::arrowRicochetRange)
                        : nullptr;
    if (!next) return Strike(target, {projectile.currentDamage, projectile.isCritical});
    const std::int64_t dealt = target.HP;
    Strike(target, {dealt, projectile.isCritical});
    projectile.currentDamage -= dealt;
    ContinueFlight(projectile, target, {.targetMonster = next, .powerUp = powerUp, .look = "Bullet/Arrow"});
  }
};
const TowerFactory::Registration<Arrow> s_arrow{VizaType::Arrow};

}  // namespace
}  // namespace Viza
