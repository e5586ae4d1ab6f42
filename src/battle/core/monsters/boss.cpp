#include "battle/core/monsters/boss.h"

#include "battle/core/battle.h"

namespace Viza {

Boss::Boss(const Kind& kind) : Monster(MonsterType::Boss), bossType(kind.type), m_kind(kind) {}

void Boss::Init() {
  const ConstantsBossFactor& built = ConstantsBoss().*m_kind.factor;
  const ConstantsBossFactor& tuned = Tuning().boss.*m_kind.factor;
  m_factor = tuned.intv > 0 ? tuned : built;  // the built-in values if the configured interval is invalid
  if (m_kind.hasOwnFirstInterval && m_factor.iniIntv <= 0) m_factor.iniIntv = built.iniIntv;
  m_nextActTime = static_cast<float>(GetBattle().GSM->GameTimestamp()) +
                  (m_kind.hasOwnFirstInterval ? m_factor.iniIntv : m_factor.intv) * 1000;
}

void Boss::OnFixedStep() {
  Monster::OnFixedStep();
  const auto now = static_cast<float>(GetBattle().GSM->GameTimestamp());
  if (!IsAlive() || now < m_nextActTime) return;
  m_nextActTime = now + m_factor.intv * 1000;
  Act(*player);
  if (GetBattle().IsCoopLike()) Act(*player->other);
}

int Boss::AttackedGetElapsedTime() {
  if (m_kind.attackDelayMilliseconds != 0) PlayAnimation("attack");
  return m_kind.attackDelayMilliseconds;
}

std::string_view Boss::BossNameForDataBridge() const {
  return NameOf(bossType >= BossType::Healer ? BossType::Hunter : bossType);
}

void Boss::ShowDeath() const {
  Battle& battle = GetBattle();
  battle.Show(
      {.kind = Cue::Effect, .name = "Effect/DeadBossMonster", .at = Position(), .number = HP, .on = this});
  battle.Show(
      {.kind = Cue::Sound, .name = "BossAttackExplosion", .size = player->IsPlayerSelf() ? 1 : 0.75f});
  battle.Show({.kind = Cue::Effect, .name = "Effect/BossBomb", .at = Position()});
}

}  // namespace Viza
