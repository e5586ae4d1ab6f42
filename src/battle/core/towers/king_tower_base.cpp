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

// ---- Shooting

void KingTowerBase::Fire(int, Monster* monster, int powerUp) {
  if (!monster || GetBattle().gameType == GameType::TowerBalance) return;
  m_cannonAngle = AngleTo(monster->Position());
  if (ForDebug::towerTestStartFromReady && GetBattle().gameMode == GameMode::Battle) return;
  const float left = player->MonsterManager.TotalDistance() - monster->distance;
  if (left > fireRangeDistance * (1 + player->KingTowerAttackRangeIncrease)) return;
  PlayAnimation("fireCannon");
  PlaySound("KingTowerShot", "OppKingTowerShot");
  player->BulletManager.Fire({.tower = this,
                              .source = FirePosition(),
                              .targetMonster = monster,
                              .powerUp = powerUp,
                              .look = "Bullet/KingTower"});
}
Vec2 KingTowerBase::FirePosition() const {
  return place + Towards(m_cannonAngle) * Constants::PixelToUnit(40);
}

void KingTowerBase::Attack(Monster& target, int powerUp, Vec2 position) {
  const Hit hit = CriticalizeDamage(GetDamage(powerUp));
  target.Damage(hit.damage, position, hit.isCritical, kingTowerType, player);
}

void KingTowerBase::ShowHitEffect() const {
  ShowEffect("Effect/KingTowerHit", place + Vec2{0, player->IsPlayerSelf() ? 0.6f : -0.35f});
}

// ---- Skills

SkillImpl* KingTowerBase::GetFirstSkill(SkillCategory category) const {
  for (const auto& skill : OwnSkills)
    if (skill->data.SkillCategory == category) return skill.get();
  return nullptr;
}
std::vector<SkillHelper::PassiveSkill> KingTowerBase::PassiveSkills() const {
  std::vector<SkillHelper::PassiveSkill> passive;
  for (const auto& skill : OwnSkills)
    if (skill->data.SkillCategory == SkillCategory::Passive)
      passive.push_back({skill->data.SkillEffectType, skill->SkillValue});
  return passive;
}

void KingTowerBase::InitSkillTimeStamp(int timestamp) {
  if (SkillImpl* skill = GetFirstActiveSkill()) skill->LatestUsedTimeStamp = timestamp;
}

bool KingTowerBase::CanUseSkill(const SkillImpl* skill, int castedTimestamp, float allowedDelay) const {
  if (!skill || std::ranges::count(AppliedSkill, skill)) return false;
  const float coolTime = SkillHelper::SkillTimeValueAsTimeStampTick(
      skill->GetRealSkillCoolTime(player->KingTowerSkillCooltimeDecreaseRate));
  return static_cast<float>(castedTimestamp) - skill->EndTimestamp() >= coolTime - allowedDelay;
}
bool KingTowerBase::CanUseFirstSkill(int castedTimestamp) const {
  return CanUseSkill(GetFirstActiveSkill(), castedTimestamp, 0);
}

bool KingTowerBase::TryCastFirstSkill(int castedTimestamp) {
  constexpr float allowSkillDelayTimestamp = 5000;
  SkillImpl* skill = GetFirstActiveSkill();
  if (!CanUseSkill(skill, castedTimestamp, allowSkillDelayTimestamp)) return false;
  skill->OnApplied(*this);
  skill->LatestUsedTimeStamp = castedTimestamp;
  skill->IsEffecting = true;
  AppliedSkill.push_back(skill);
  if (player->IsPlayerSelf()) player->OnUserUseSkill(*skill, castedTimestamp);
  return true;
}

void KingTowerBase::FinishExpiredSkill() {
  const auto now = static_cast<float>(GetBattle().GSM->GameTimestamp());
  std::erase_if(AppliedSkill, [=](SkillImpl* skill) {
    if (skill->EndTimestamp() >= now) return false;
    skill->OnFinished();
    skill->IsEffecting = false;
    return true;
  });
}

void KingTowerBase::UpdateSkills() {
  if (AppliedSkill.empty()) return;
  FinishExpiredSkill();
  if (!GetBattle().IsMaster()) return;
  for (const SkillImpl* skill : AppliedSkill)
    if (skill->data.SkillEffectType == SkillEffectType::SlotBuff)
      player->AddTowerSkillSlotBuffInThisFrame(skill->data.SlotBuffType, skill->SkillValue);
}

}  // namespace Viza
