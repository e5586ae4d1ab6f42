#include "core/components/disabled_button_feedback.h"

#include "core/sound/play_sound.h"
#include "engine/ui/button.h"

namespace Viza {

REGISTER_COMPONENT(DisabledButtonFeedback);

void DisabledButtonFeedback::OnTouchDown(PointerEvent&) {
  const Button* button = Object().Get<Button>();
  if (!button || button->IsInteractable()) return;
  PlaySound("Error1");
  onPressedWhileDisabled.Raise();
}

}  // namespace Viza
