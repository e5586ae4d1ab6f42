#include "battle/core/towers/bullet_manager.h"

#include "battle/core/battle.h"
#include "rules/constants/battle.h"

namespace Viza {

const float BulletLogic::kSpeed = Constants::basicBulletSpeed;

static BulletLogic Init(BulletLogic bullet) {
  bullet.position = bullet.source;
  bullet.targetMonsterId = bullet.targetMonster->Id();
  return bullet;
}
void BulletManager::Fire(const BulletLogic& bullet) { currentBulletLogics.push_back(Init(bullet)); }
void BulletManager::EnrollLogic(const BulletLogic& bullet) { enrolledBulletLogics.push_back(Init(bullet)); }

void BulletManager::OnFixedStep() {
  std::size_t kept = 0;
  for (std::size_t i = 0; i < currentBulletLogics.size(); ++i) {
    if (!Logic(currentBulletLogics[i])) continue;
    if (kept != i) currentBulletLogics[kept] = currentBulletLogics[i];
    ++kept;
  }
  currentBulletLogics.resize(kept);
  currentBulletLogics.insert(currentBulletLogics.end(), enrolledBulletLogics.begin(),
                             enrolledBulletLogics.end());
  enrolledBulletLogics.clear();
  if (currentBulletLogics.empty()) player.VizaField.ForgetRemoved();
}

bool BulletManager::Logic(BulletLogic& bullet) {
  const float flown = bullet.speed * static_cast<float>(bullet.tick++) * player.battle.fixedStep;
  Monster& target = *bullet.targetMonster;
  const bool isGone = !target.IsActive() || target.Id() != bullet.targetMonsterId;
  if (!isGone) {
    const Vec2 way = target.Position() - bullet.source;
    const float total = way.Length();
    bullet.direction = total < 1e-5f ? Vec2{} : way * (1 / total);
    bullet.position = bullet.source + bullet.direction * flown;
    if (flown < total) return true;
    bullet.position = target.FxSpawnWorldPosition();
  }
  const BulletLogic ended = bullet;  // whoever fires now may move the list
  ended.tower->Done();
  player.battle.Show({.kind = Cue::Effect,
                      .name = isGone ? "Effect/CancelNormal" : "Effect/ExpNormal",
                      .at = ended.position,
                      .to = ended.position + ended.direction,
                      .color = ended.color});
  if (isGone) return false;
  ended.tower->PlayAttackSound();
  ended.tower->Attack(target, ended.powerUp, ended.position);
  return false;
}

}  // namespace Viza
