#include "battle/core/monsters/boss_attack_aid.h"

#include "battle/core/battle.h"
#include "battle/core/monsters/boss.h"
#include "battle/core/read_values.h"
#include "rules/towers/viza_type.h"

namespace Viza {

void BossAttackAid::InstantiatePhotonObject(const char* path, Player& target, const Boss& boss,
                                            FieldPosition dstPos, VizaType dstVizaType) {
  RoomValues values{target.UserId(), boss.Id(), dstPos.x, dstPos.y};
  if (dstVizaType != VizaType::None) values.push_back(static_cast<int>(dstVizaType));
  values.push_back(target.battle.GSM->GameTimestamp());
  target.battle.Instantiate(path, values);
}

bool BossAttackAid::OnNetworkInstantiate(const RoomObjectInfo& info) {
  const auto read = ReadValues<std::string, std::int64_t, int, int, int>(info.values);
  const std::size_t length = AimsAtDie() ? 6 : 5;
  const int* time = info.values.size() == length ? info.values.back().As<int>() : nullptr;
  if (!read || !time || !GetBattle().MayHaveBeenMaster(info.sender)) return false;
  const auto& [target, id, row, column, type] = *read;
  dstPlayer = GetBattle().FindSide(target);
  dstPos = {row, column};
  const auto* slot = dstPlayer ? dstPlayer->VizaField.FindSlot(dstPos) : nullptr;
  if (!slot) return false;
  targetCentre = slot->centre;
  dstVizaType = AimsAtDie() ? static_cast<VizaType>(type) : VizaType::None;
  monsterId = id;
  boss = nullptr;
  m_hasStartedBossAttack = false;
  startServerTimestamp = *time;
  Activate(*dstPlayer);
  return true;
}

/// Looks for the boss among the monsters that the attacked side can shoot at. In co-op and dungeons, these
/// don't include the partner's monsters on the first part of their path.
Boss* BossAttackAid::FindBoss() const {
  for (Monster* monster : dstPlayer->MonsterManager.OrderedMonstersByDistance())
    if (monster->IsActive() && monster->Id() == monsterId) return dynamic_cast<Boss*>(monster);
  return nullptr;
}

void BossAttackAid::StartBossAttack() {
  boss = FindBoss();
  m_attackDelayMilliseconds = boss ? boss->AttackedGetElapsedTime() : 0;
}

void BossAttackAid::OnFixedStep() {
  if (!active) return UpdateAfterFinish();
  if (!std::exchange(m_hasStartedBossAttack, true)) StartBossAttack();
  const int elapsed = GetBattle().MillisecondsSince(startServerTimestamp) - m_attackDelayMilliseconds;
  if (boss && (!boss->IsActive() || boss->Id() != monsterId)) boss = nullptr;
  if (NeedsBoss(elapsed) && IsBossGoneOrPhaseOver()) return Finish();
  if (elapsed >= 0) Logic(elapsed);
}

bool BossAttackAid::IsBossGoneOrPhaseOver() const {
  const Battle& battle = GetBattle();
  const bool isDuel = battle.gameMode == GameMode::Battle || battle.gameMode == GameMode::Mirror;
  if (isDuel && !battle.GSM->Is(GameState::Boss)) return true;
  if (battle.IsCoopLike() && !battle.GSM->Is(GameState::Wave)) return true;
  return !boss;
}

NormalTowerBase* BossAttackAid::GetViza() const {
  return dstPlayer->VizaField.GetNormalTowerFromSlot(dstPos);
}

// ---- Shots

void BossShotAid::Logic(int elapsed) {
  const int total = static_cast<int>(GetTotalTime() * 1000);
  if (elapsed < total) {
    if (remainedSec == 0) Shoot();
    remainedSec = GetTotalTime() - static_cast<float>(elapsed) / 1000;
    return;
  }
  if (!HasTakenEffectWhileAway(elapsed - total)) Arrived();
  Finish();
}

void BossShotAid::Arrived() {
  UpdateRemoteTarget();
  if (const NormalTowerBase* viza = FindLocalTarget()) Hit(*viza);
  const Look look = GetLook();
  PlaySound(look.hitSound);
  ShowEffect(look.hitEffect, targetCentre);
}

void BossShotAid::Shoot() {
  const Look look = GetLook();
  startPosition = boss->Position() + look.muzzleOffset;
  GetBattle().Show({.kind = Cue::Effect,
                    .name = look.shotEffect,
                    .at = boss->Position(),
                    .to = targetCentre,
                    .shownOn = boss});
  PlaySound(look.shotSound);
  PlaySound("BossAttackAlert", look.alarmVolume);
}

static float FlightArc(float progress) {
  return (progress * progress + 0.5f) * std::sin(std::sqrt(progress) * 3.14159265f);
}

Vec2 BossShotAid::PositionAt(float progress) const {
  const float offset = FlightArc(progress) * GetLook().curvature;
  const bool isLeftShot = targetCentre.x < startPosition.x;
  return startPosition + (targetCentre - startPosition) * std::min(progress * progress, 1.0f) +
         Vec2{isLeftShot ? -2 * offset : 2 * offset, 1.5f * offset};
}

Aid::Flight BossShotAid::GetFlight() const {
  if (!active || remainedSec == 0) return {};
  const Look look = GetLook();
  const float progress = (GetTotalTime() - remainedSec) / GetTotalTime();
  const Vec2 position = PositionAt(progress), direction = PositionAt(progress + 0.01f) - position;
  return {look.projectile,
          position,
          look.growth * FlightArc(progress) + 0.25f,
          std::atan2(-direction.x, direction.y) * 57.29578f,
          look.crosshair,
          targetCentre};
}

}  // namespace Viza
