#include "battle/core/monsters/monster_debuff.h"

namespace Viza {

DebuffEffectType MonsterDebuff::GetDebuffEffectType(const Debuff& debuff) {
  switch (debuff.trait) {
    case DebuffTrait::Blizzard:
    case DebuffTrait::Frozen:
    case DebuffTrait::FrostNova:
      return debuff.stack <= 1   ? DebuffEffectType::Ice1
             : debuff.stack == 2 ? DebuffEffectType::Ice2
                                 : DebuffEffectType::Ice3;
    case DebuffTrait::Infect:
      return DebuffEffectType::Poison;
    case DebuffTrait::Sniper:
      return DebuffEffectType::Dead;
    case DebuffTrait::Virus:
      return DebuffEffectType::Virus;
    case DebuffTrait::Weakener:
      return DebuffEffectType::Weak;
    case DebuffTrait::Web:
      return DebuffEffectType::Paralysis;
    case DebuffTrait::BoxerStun:
      return DebuffEffectType::Stun;
    case DebuffTrait::None:
      break;
  }
  return DebuffEffectType::None;
}

DebuffEffectType MonsterDebuff::NotifyDebuffUpdated(const Debuff& debuff) {
  using enum DebuffEffectType;
  const DebuffEffectType type = GetDebuffEffectType(debuff);
  if (type == None) return None;
  if (!debuff.active) {
    m_shown &= ~BitOf(type);
    m_alreadyShown &= ~BitOf(type);  // so that the effect can be shown again
    return None;
  }
  if ((m_alreadyShown & BitOf(type)) != 0) return None;
  if (type == Ice2 || type == Ice3) m_shown &= ~(BitOf(Ice1) | BitOf(Ice2));
  m_shown |= BitOf(type);
  m_alreadyShown |= BitOf(type);
  return type;
}

}  // namespace Viza
