#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shows that the connection is bad and the battle pauses. If the remaining seconds of the pause are known,
/// shows them too.
class DisconnectedToast : public Component {
 public:
  static constexpr int kGoesOn = 0, kNobodyKnows = -1;
  void Show(int seconds);
  void Preview() { Show(3); }

 private:
  Ref<Label> text;
  Ref<Animator> animator;
  int m_shownSeconds = kGoesOn;
  COMPONENT(DisconnectedToast, Component, text, animator, Preview)
};

}  // namespace Viza
