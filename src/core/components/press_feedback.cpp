#include "core/sound/play_sound.h"
#include "engine/draw/canvas.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"

namespace Viza {

/// Whether the button is at least as large as the screen. Such a button is a background, so it isn't
/// animated.
static bool IsBackground(const SceneObject& button) {
  const Canvas* canvas = button.GetHereOrAbove<Canvas>();
  const Vec2 size = button.Size(), screen = canvas ? canvas->Object().Size() : Vec2{};
  return canvas && size.x >= screen.x && size.y >= screen.y;
}

/// Plays a sound and an animation when a button is pressed. A button with its own PlaySoundWithVolumeRate or
/// Animator component uses that instead.
class PressFeedback : public Component {
 public:
  void OnFrame() override {
    std::erase_if(m_pressedAnimators, [](const Ref<Animator>& animator) {
      if (animator && animator->Object().Get<Button>()->IsPressed()) return false;
      if (animator) animator->SetBool("Pressed", false);
      return true;
    });
    SceneObject* touched = CurrentInput().HasTouchBegan() ? Selection::Current() : nullptr;
    const Button* button = touched ? touched->Get<Button>() : nullptr;
    // Doesn't check IsPressed(), because a quick tap may already be over.
    if (button && button->IsInteractable()) GiveFeedback(*touched);
  }

 private:
  void GiveFeedback(SceneObject& button) {
    if (!button.Get<PlaySoundWithVolumeRate>()) PlaySound("Button");
    if (IsBackground(button)) return;
    Animator* animator = button.Get<Animator>();
    if (!animator) {
      animator = &button.Add<Animator>();
      animator->SetController("press");
    }
    if (!animator->HasState("Released")) return;
    animator->SetBool("Pressed", true);
    animator->Play("Down");
    m_pressedAnimators.emplace_back(animator);
  }

  std::vector<Ref<Animator>> m_pressedAnimators;
  COMPONENT(PressFeedback, Component)
};
REGISTER_COMPONENT(PressFeedback);

}  // namespace Viza
