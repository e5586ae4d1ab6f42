#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shows that the connection is bad, and the seconds until a paused battle resumes, if they are known.
class DisconnectedToast : public Component {
 public:
  static constexpr int kNotPaused = 0, kUnknownTime = -1;
  void Update(int seconds);
  void Preview() { Update(3); }

 private:
  Ref<Label> text;
  Ref<Animator> animator;
  int m_shownSeconds = kNotPaused;
  COMPONENT(DisconnectedToast, Component, text, animator, Preview)
};

}  // namespace Viza
