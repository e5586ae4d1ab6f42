#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// A tier in its badge.
class TierIcon : public Component {
 public:
  void SetTier(int tier);
  /// The badge turns over from one number to the other.
  void SetTierAnimated(int prevTier, int tier);
  void TurnOver() { SetTier(m_next); }  // called by its animation

 private:
  Ref<Label> tierText;
  Ref<Animator> animator;  // may be absent where the tier never changes
  int m_next = 0;
  COMPONENT(TierIcon, Component, tierText, animator, TurnOver)
};

}  // namespace Viza
