#pragma once
#include "engine/motion/animator.h"

namespace Viza {

/// The screen's edge flashes when a king is hurt.
class ScreenUIHitEffect : public Component {
 public:
  void OnHit() { animator->SetTrigger("OnHit"); }

 private:
  Ref<Animator> animator;
  COMPONENT(ScreenUIHitEffect, Component, animator)
};

}  // namespace Viza
