#pragma once
#include <cstdint>

#include "battle/core/monsters/debuff.h"

namespace Viza {

/// What can be seen on a monster; named like the pools of the group "Debuff".
DEFINE_ENUM(DebuffEffectType, None, Ice1, Ice2, Ice3, Poison, Weak, Dead, Paralysis, Virus, Stun)

/// Which debuffs a monster shows. Ice thickens with its stacks, and never thins in the same life. What holds
/// a monster is seen for as long as it does.
class MonsterDebuff {
 public:
  void Init() { m_shown = m_seen = 0; }
  /// The effect that now begins; None when nothing new is seen.
  DebuffEffectType NotifyDebuffUpdated(const Debuff& debuff);
  bool IsShown(DebuffEffectType type) const { return (m_shown & BitOf(type)) != 0; }
  friend bool operator==(const MonsterDebuff&, const MonsterDebuff&) = default;

 private:
  static constexpr unsigned BitOf(DebuffEffectType type) { return 1u << static_cast<unsigned>(type); }
  static DebuffEffectType GetDebuffEffectType(const Debuff& debuff);
  unsigned m_shown = 0, m_seen = 0;
};

}  // namespace Viza
