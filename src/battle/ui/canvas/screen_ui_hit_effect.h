#pragma once
#include "engine/motion/animator.h"

namespace Viza {

/// Flashes a part of the screen when a player loses hit points.
class ScreenUIHitEffect : public Component {
 public:
  void OnHit() { animator->SetTrigger("OnHit"); }

 private:
  Ref<Animator> animator;
  COMPONENT(ScreenUIHitEffect, Component, animator)
};

}  // namespace Viza
