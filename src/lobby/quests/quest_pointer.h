#pragma once
#include "engine/motion/animator.h"

namespace Viza {

class GuideTargetComponent;

/// Points at a place of the lobby until the player touches the screen.
class QuestPointer : public Component {
 public:
  void SetupPointer(const GuideTargetComponent& target);
  void OnFrame() override;

 private:
  Routine StartTouchActive();

  Ref<Animator> animator;
  // Whether a touch hides the pointer. Set three frames after `SetupPointer`, so that the touch that opened
  // the pointer doesn't hide it.
  bool m_hidesOnTouch = false;
  COMPONENT(QuestPointer, Component, animator)
};

}  // namespace Viza
