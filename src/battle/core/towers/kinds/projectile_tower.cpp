#include "battle/core/towers/kinds/projectile_tower.h"

#include "battle/core/battle.h"

namespace Viza {

ProjectileTower::Head& ProjectileTower::Shoot(BulletLogic bullet, TowerBase::Hit damage) {
  const auto idle = std::ranges::find(quiver, false, &Head::IsShooted);
  Head& head = idle != quiver.end() ? *idle : quiver.emplace_back(*this);
  head.Ready(damage);
  bullet.tower = &head;
  player->BulletManager.Fire(bullet);
  return head;
}

void ProjectileTower::FlyOn(Head& head, const Monster& from, BulletLogic bullet) {
  head.IsShooted = true;
  bullet.tower = &head;
  bullet.source = from.Position();
  bullet.color = vizaType;
  player->BulletManager.EnrollLogic(bullet);
}

Monster* ProjectileTower::NextBehind(const Monster& target, float range) const {
  for (Monster* next : player->MonsterManager.MonstersFrom(target))
    if (next != &target) return (next->Position() - target.Position()).Length() <= range ? next : nullptr;
  return nullptr;
}

}  // namespace Viza
