#include "battle/core/battle.h"
#include "battle/core/monsters/boss.h"
#include "battle/core/monsters/virus_cloud.h"
#include "battle/core/multiply_decimal.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/tower_base.h"
#include "rules/towers/viza_type.h"

// Damages, heals and removes monsters.

namespace Viza {

void Monster::Damage(std::int64_t damage, Vec2 at, bool isCritical, VizaType attByNormalTower,
                     KingTowerType attByKingTower, Player* attByPlayer) {
  if (!alive) return;
  Battle& battle = GetBattle();
  float rate = debuffWeakEffect;
  if (attByPlayer) {
    rate += attByPlayer->TowerDamageIncreaseRate;
    rate += attByPlayer->HandDamageIncreaseRate.At(attByPlayer->GetHandSlot(attByNormalTower));
    if (attByKingTower != KingTowerType::None) rate += attByPlayer->KingTowerDamageIncreaseRate;
  }
  damage += MultiplyDecimal(rate, damage);
  battle.Show({.kind = Cue::Number,
               .name = isCritical ? "Text/CriticalDamage" : "Text/NormalDamage",
               .at = at + Vec2{0, isCritical ? 0.6f : 0.4f},
               .number = damage,
               .shownOn = this});
  PlayAnimation("Damaged");
  player->MonsterManager.DPSCalculator.AddDamage(battle.GSM->GameTimestamp(), damage);
  if (!battle.IsMaster()) return;
  const std::int64_t dealt = std::max(std::int64_t{0}, std::min(HP, damage));
  HP -= dealt;
  if (attByPlayer && attByNormalTower != VizaType::None)
    attByPlayer->AddDamageResultProperties(attByNormalTower, dealt, HP == 0);
  if (HP == 0) Kill(attByPlayer);
}

void Monster::DamageWithDelay(std::int64_t damage, bool isCritical, float seconds, VizaType attByNormalTower,
                              Player* attByPlayer) {
  player->MonsterManager.DelayedHits.push_back({GetBattle().GSM->tick + GetBattle().SecondsToTicks(seconds),
                                                this, id, damage, isCritical, attByNormalTower, attByPlayer});
}

void Monster::Heal(float healRate) {
  if (!alive) return;
  PlayAnimation("Heal");
  const auto maxGain = static_cast<std::int64_t>(static_cast<float>(fullHP) * healRate);
  const std::int64_t gain = std::min(fullHP, HP + maxGain) - HP;
  if (gain <= 0) return;
  GetBattle().Show({.kind = Cue::Number,
                    .name = "Text/BossHeal",
                    .at = FxSpawnWorldPosition() + Vec2{0, 0.6f},
                    .number = gain,
                    .shownOn = this});
  if (GetBattle().IsMaster()) HP += gain;
}

// ---- The end of a monster

void Monster::Finish(bool needAddSP, Player* finishedPlayer) {
  if (!std::exchange(alive, false)) return;
  Battle& battle = GetBattle();
  Player& finisher = finishedPlayer ? *finishedPlayer : *player;
  if (needAddSP) DoFinishEffect();
  if (!battle.IsMaster()) return;
  if (const auto* boss = monsterType == MonsterType::Boss ? dynamic_cast<const Boss*>(this) : nullptr)
    finisher.AddBossKillCount(boss->bossType);
  if (needAddSP)
    if (const int extra = EarnSP(finisher); extra > 0)
      finisher.OnPlayerPassiveSkillUsed({finisher.KingType, VimoSkill::DoubleSP, extra, 0});
  battle.Destroy(*this);
  if (needAddSP) player->MonsterManager.RespawnToOther(initPlayer);
}

void Monster::DoFinishEffect() {
  ShowInstantDeathIfSniped();
  const Battle& battle = GetBattle();
  if (const Debuff* virus = FindDebuff(DebuffTrait::Virus);
      virus && battle.IsMaster() && battle.GSM->IsVizaActiveState())
    CreateVirusCloud(*virus);
}

/// Shows an instant death if a Sniper killed the monster at once. Also shows the monster's remaining hit
/// points as damage.
void Monster::ShowInstantDeathIfSniped() const {
  if (HP == 0 || !FindDebuff(DebuffTrait::Sniper)) return;
  Battle& battle = GetBattle();
  battle.Show({.kind = Cue::Number,
               .name = "Text/NormalDamage",
               .at = Position() + Vec2{0, 0.4f},
               .number = HP,
               .shownOn = this});
  battle.Show({.kind = Cue::Effect, .name = "Effect/InstantDeath", .at = Position()});
  player->MonsterManager.DPSCalculator.AddDamage(battle.GSM->GameTimestamp(), HP);
}

void Monster::CreateVirusCloud(const Debuff& virus) {
  Player& side = virus.appliedByOtherSide ? *player->other : *player;
  const int now = GetBattle().GSM->GameTimestamp(), key = GetBattle().GetUniqueInstallationKey();
  const float rate = std::clamp(distance / side.MonsterManager.TotalDistance(), 0.0f, 1.0f);
  const std::int64_t damage = TowerBase::CalculateAttackBuffedDamage(
      GetVirusDamage(virus.classLevel, virus.powerUp, virus.dotCount), virus.attackBuffRate);
  side.InstallationManager.RequestSetupInstallation(
      key, rate,
      {static_cast<int>(InstallationType::Virus), key, side.UserId(), now, rate, damage,
       static_cast<int>(virusDamageInterval * 1000),
       now + static_cast<int>(GetVirusDuration(virus.classLevel, virus.powerUp) * 1000)});
}

static int WithEarningBonus(int sp, const Player& earner) {
  return earner.AddSPEarningRate > 0
             ? static_cast<int>((earner.AddSPEarningRate + 1) * static_cast<float>(sp))
             : sp;
}

int Monster::EarnSP(Player& finishedPlayer) {
  sp = WithEarningBonus(sp, finishedPlayer);
  const SkillHelper::GainedSP gained =
      SkillHelper::GetSkillBuffedGainedSP(sp, finishedPlayer.VizaField.KingTower()->GetPassiveSkills());
  sp = gained.total;
  finishedPlayer.AddSP(sp);
  ShowGainedSP(finishedPlayer, sp);
  if (GetBattle().IsCoopLike()) finishedPlayer.other->AddSP(sp);
  return gained.fromSkills;
}

void Monster::ShowGainedSP(const Player& earner, int earned) const {
  if (earner.IsPlayerSelf() || GetBattle().IsCoopLike())
    GetBattle().Show({.kind = Cue::Number,
                      .name = GainedSPTextName(),
                      .at = Position() + Vec2{0, Radius()},
                      .number = earned});
}

/// Shows the gained summon points on a client that isn't master, without those added by a king's skill.
void Monster::ShowGainedSPUnlessMaster() const {
  if (!GetBattle().IsMaster() && !(GetBattle().IsCoopLike() && HasReachedEnd()))
    ShowGainedSP(*player, WithEarningBonus(sp, *player));
}

}  // namespace Viza
