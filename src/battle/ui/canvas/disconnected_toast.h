#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Tells that the battle rests because the connection was bad, and for how long.
class DisconnectedToast : public Component {
 public:
  /// 0 when it goes on.
  void Show(int seconds);
  void Preview() { Show(3); }

 private:
  Ref<Label> text;
  Ref<Animator> animator;
  int m_shownSeconds = 0;
  COMPONENT(DisconnectedToast, Component, text, animator, Preview)
};

}  // namespace Viza
