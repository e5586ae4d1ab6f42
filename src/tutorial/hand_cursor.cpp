#include "engine/motion/animator.h"
#include "engine/ui/input.h"

namespace Viza {

/// Sets "Dragging" on a hand's animator while the player is touching the screen.
class HandCursor : public Component {
 public:
  void OnFrame() override {
    const Input& input = CurrentInput();
    const bool isDown = input.IsTouched();
    if (auto* animator = Object().Get<Animator>()) animator->SetBool("Dragging", isDown);
  }
  COMPONENT(HandCursor, Component)
};
REGISTER_COMPONENT(HandCursor);

}  // namespace Viza
