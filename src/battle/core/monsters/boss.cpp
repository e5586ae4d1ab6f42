#include "battle/core/monsters/boss.h"

#include "battle/core/battle.h"

namespace Viza {

Boss::Boss(const Definition& definition)
    : Monster(MonsterType::Boss), bossType(definition.type), m_definition(definition) {}

void Boss::Init() {
  const ConstantsBossFactor& builtIn = ConstantsBoss().*m_definition.balanceValues;
  const ConstantsBossFactor& configured = Tuning().boss.*m_definition.balanceValues;
  m_balanceValues = configured.intv > 0
                        ? configured
                        : builtIn;  // the built-in values if the configured interval is invalid
  if (m_definition.hasOwnFirstInterval && m_balanceValues.iniIntv <= 0)
    m_balanceValues.iniIntv = builtIn.iniIntv;
  m_nextActTime = static_cast<float>(GetBattle().GSM->GameTimestamp()) +
                  (m_definition.hasOwnFirstInterval ? m_balanceValues.iniIntv : m_balanceValues.intv) * 1000;
}

void Boss::OnFixedStep() {
  Monster::OnFixedStep();
  const auto now = static_cast<float>(GetBattle().GSM->GameTimestamp());
  if (!IsAlive() || now < m_nextActTime) return;
  m_nextActTime = now + m_balanceValues.intv * 1000;
  Act(*player);
  if (GetBattle().IsCoopLike()) Act(*player->other);
}

int Boss::AttackedGetElapsedTime() {
  if (m_definition.attackDelayMilliseconds != 0) PlayAnimation("attack");
  return m_definition.attackDelayMilliseconds;
}

std::string_view Boss::BossNameForDataBridge() const {
  return NameOf(bossType >= BossType::Healer ? BossType::Hunter : bossType);
}

void Boss::ShowDeath() const {
  Battle& battle = GetBattle();
  battle.Show({.kind = Cue::Effect,
               .name = "Effect/DeadBossMonster",
               .at = Position(),
               .number = HP,
               .shownOn = this});
  battle.Show({.kind = Cue::Sound,
               .name = "BossAttackExplosion",
               .volumeOrScale = player->IsPlayerSelf() ? 1 : 0.75f});
  battle.Show({.kind = Cue::Effect, .name = "Effect/BossBomb", .at = Position()});
}

}  // namespace Viza
