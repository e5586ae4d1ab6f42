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
  bool m_touchActive = false;  // the touch that brought the pointer doesn't count
  COMPONENT(QuestPointer, Component, animator)
};

}  // namespace Viza
