#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shows the number of a tier or level in a badge.
class TierIcon : public Component {
 public:
  void SetTier(int tier);
  /// Turns the badge over from the old number to the new one.
  void SetTierAnimated(int prevTier, int tier);
  void ShowNewTier() { SetTier(m_newTier); }  // called by its animation

 private:
  Ref<Label> tierText;
  Ref<Animator> animator;  // null if this badge isn't animated
  int m_newTier = 0;
  COMPONENT(TierIcon, Component, tierText, animator, ShowNewTier)
};

}  // namespace Viza
