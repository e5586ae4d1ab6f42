#pragma once
#include "battle/ui/effects/effect_base.h"
#include "core/components/world_number.h"

namespace Viza {

class Monster;

/// Shows a number, such as damage or gained SP, for a moment. If the number belongs to a monster, it follows
/// that monster.
class EffectText : public EffectBase, public ICueEffect {
 public:
  /// Returns the position for a cue's number, in world units.
  static Vec2 PositionOf(const Cue& cue);
  void Play(const Cue& cue) override;
  void OnFrame() override;

 private:
  void MoveToVisiblePosition();
  Ref<WorldNumber> worldText;
  std::string sign;  // shown before the number, such as "+" for a gain
  Ref<const Monster> m_monster;
  Vec2 m_offset;
  COMPONENT(EffectText, EffectBase, worldText, sign)
};

}  // namespace Viza
