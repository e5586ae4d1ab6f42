#pragma once
#include <cstdint>

#include "battle/core/monsters/debuff.h"

namespace Viza {

/// The effects of debuffs that can be seen on a monster. Their images in "debuff/" have the same names.
/// `ShowDebuffs` in battle/ui/field/monster_view.cpp lists those that are shown as icons.
DEFINE_ENUM(DebuffEffectType, None, Ice1, Ice2, Ice3, Poison, Weak, Dead, Paralysis, Virus, Stun)

/// The debuffs shown on a monster. The ice gets thicker with the number of stacks. `Stun` and `Paralysis`
/// disappear when they end.
class MonsterDebuff {
 public:
  void Init() { m_shown = m_alreadyShown = 0; }
  /// Returns the effect that has newly appeared, or None.
  DebuffEffectType NotifyDebuffUpdated(const Debuff& debuff);
  bool IsShown(DebuffEffectType type) const { return (m_shown & BitOf(type)) != 0; }
  friend bool operator==(const MonsterDebuff&, const MonsterDebuff&) = default;

 private:
  static constexpr unsigned BitOf(DebuffEffectType type) { return 1u << static_cast<unsigned>(type); }
  static DebuffEffectType GetDebuffEffectType(const Debuff& debuff);
  unsigned m_shown = 0, m_alreadyShown = 0;
};

}  // namespace Viza
