#include "battle/core/towers/kinds/projectile_tower.h"

#include "battle/core/battle.h"

namespace Viza {

ProjectileTower::Projectile& ProjectileTower::Shoot(BulletLogic bullet, TowerBase::Hit damage) {
  const auto idle = std::ranges::find(quiver, false, &Projectile::IsShooted);
  Projectile& projectile = idle != quiver.end() ? *idle : quiver.emplace_back(*this);
  projectile.Ready(damage);
  bullet.tower = &projectile;
  player->BulletManager.Fire(bullet);
  return projectile;
}

void ProjectileTower::ContinueFlight(Projectile& projectile, const Monster& from, BulletLogic bullet) {
  projectile.IsShooted = true;
  bullet.tower = &projectile;
  bullet.source = from.Position();
  bullet.color = vizaType;
  player->BulletManager.EnrollLogic(bullet);
}

Monster* ProjectileTower::FindNextMonsterBehind(const Monster& target, float range) const {
  for (Monster* next : player->MonsterManager.MonsterAndFollowers(target))
    if (next != &target) return (next->Position() - target.Position()).Length() <= range ? next : nullptr;
  return nullptr;
}

}  // namespace Viza
