#pragma once
#include "battle/ui/effects/effect_base.h"
#include "core/components/world_text.h"

namespace Viza {

class Monster;

/// A damage or a gain that rises beside a monster and goes along with it.
class EffectText : public EffectBase, public ICueEffect {
 public:
  /// Where the number of a cue stands now, in the world.
  static Vec2 PlaceOf(const Cue& cue);
  void Play(const Cue& cue) override;
  void OnFrame() override;

 private:
  void StayOnScreen();
  Ref<WorldText> worldText;
  std::string sign;  // before the number: "+" for a gain
  Ref<const Monster> m_monster;
  std::int64_t m_life = 0;  // of the monster: it may begin another
  Vec2 m_offset;
  COMPONENT(EffectText, EffectBase, worldText, sign)
};

}  // namespace Viza
