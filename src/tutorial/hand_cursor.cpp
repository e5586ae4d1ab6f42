#include "engine/motion/animator.h"
#include "engine/ui/input.h"

namespace Viza {

/// A pointing hand. Its animator's flag "Dragging" is set while the player is touching the screen.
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
