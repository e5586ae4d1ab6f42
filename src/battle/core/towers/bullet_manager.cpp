#include "battle/core/towers/bullet_manager.h"

#include "battle/core/battle.h"
#include "rules/constants/battle.h"

namespace Viza {

const float BulletLogic::kDefaultSpeed = Constants::basicBulletSpeed;

static BulletLogic PrepareBullet(BulletLogic bullet) {
  bullet.targetPosition = bullet.source;
  bullet.targetMonsterId = bullet.targetMonster->Id();
  return bullet;
}
void BulletManager::Fire(const BulletLogic& bullet) { currentBulletLogics.push_back(PrepareBullet(bullet)); }
void BulletManager::EnrollLogic(const BulletLogic& bullet) {
  enrolledBulletLogics.push_back(PrepareBullet(bullet));
}

void BulletManager::OnFixedStep() {
  bool hasEndedBullets = false;
  for (std::size_t i = 0; i < currentBulletLogics.size(); ++i) {
    if (Fly(currentBulletLogics[i])) continue;
    End(currentBulletLogics[i]);
    currentBulletLogics[i].targetMonster = nullptr;
    hasEndedBullets = true;
  }
  if (hasEndedBullets)
    std::erase_if(currentBulletLogics, [](const BulletLogic& bullet) { return !bullet.targetMonster; });
  currentBulletLogics.insert(currentBulletLogics.end(), enrolledBulletLogics.begin(),
                             enrolledBulletLogics.end());
  enrolledBulletLogics.clear();
  if (currentBulletLogics.empty()) player.VizaField.DeleteRemovedObjects();
}

static bool HasLostTarget(const BulletLogic& bullet) {
  return !bullet.targetMonster->IsActive() || bullet.targetMonster->Id() != bullet.targetMonsterId;
}

bool BulletManager::Fly(BulletLogic& bullet) const {
  const float flown = bullet.speed * static_cast<float>(bullet.tick++) * player.battle.secondsPerTick;
  if (HasLostTarget(bullet)) return false;
  bullet.targetPosition = bullet.targetMonster->Position();
  bullet.flownDistance = flown;
  return flown < (bullet.targetPosition - bullet.source).Length();
}

void BulletManager::End(const BulletLogic bullet) {
  Monster& target = *bullet.targetMonster;
  const bool isTargetGone = HasLostTarget(bullet);
  const Vec2 end = isTargetGone ? bullet.Position() : target.FxSpawnWorldPosition();
  bullet.tower->Done();
  player.battle.Show({.kind = Cue::Effect,
                      .name = isTargetGone ? "Effect/CancelNormal" : "Effect/ExpNormal",
                      .at = end,
                      .to = end + bullet.Direction(),
                      .color = bullet.color});
  if (isTargetGone) return;
  bullet.tower->PlayAttackSound();
  bullet.tower->Attack(target, bullet.powerUp);
}

}  // namespace Viza
