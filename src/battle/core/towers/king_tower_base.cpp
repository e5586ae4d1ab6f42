#include "battle/core/towers/king_tower_base.h"

#include "battle/core/battle.h"
#include "online/rooms/room_value.h"
#include "rules/constants/battle.h"
#include "rules/for_debug.h"

namespace Viza {

void KingTowerBase::OnInit() {
  OwnSkills = SkillImpl::CreateKingTowerSkills(kingTowerType, classLevel);
  m_cannonAngle = player->IsPlayerSelf() ? 0 : 180.0f;
  player->OnPlayerDamaged.Add(this, [this] {
    if (!ForDebug::towerTestStartFromReady) PlayAnimation("OnHit");
  });
}

int KingTowerBase::GetTowerPowerUp() const { return player->GetKingTowerPowerUp(); }

void KingTowerBase::Fire(int, Monster* monster, int powerUp) {
  if (!monster || GetBattle().gameType == GameType::TowerBalance) return;
  m_cannonAngle = AngleTo(monster->Position());
  if (ForDebug::towerTestStartFromReady && GetBattle().gameMode == GameMode::Battle) return;
  const float left = player->MonsterManager.TotalDistance() - monster->distance;
  if (left > fireRangeDistance * (1 + player->KingTowerAttackRangeIncrease)) return;
  PlayAnimation("fireCannon");
  PlaySound("KingTowerShot", "OppKingTowerShot");
  player->BulletManager.Fire({.tower = this,
                              .source = centre,
                              .muzzleOffset = DirectionFromAngle(m_cannonAngle) * Constants::PixelToUnit(40),
                              .targetMonster = monster,
                              .powerUp = powerUp,
                              .look = "Bullet/KingTower"});
}

void KingTowerBase::Attack(Monster& target, int powerUp) {
  const Hit hit = CriticalizeDamage(GetDamage(powerUp));
  target.Damage(hit.damage, target.FxSpawnWorldPosition(), hit.isCritical, kingTowerType, player);
}

void KingTowerBase::ShowHitEffect() const {
  ShowEffect("Effect/KingTowerHit", centre + Vec2{0, player->IsPlayerSelf() ? 0.6f : -0.35f});
}

}  // namespace Viza
