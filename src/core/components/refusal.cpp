#include "core/components/refusal.h"

#include "core/sound/play_sound.h"
#include "engine/ui/button.h"

namespace Viza {

REGISTER_COMPONENT(Refusal);

void Refusal::OnTouchDown(PointerEvent&) {
  const Button* button = Object().Get<Button>();
  if (!button || button->IsInteractable()) return;
  PlaySound("Error1");
  onRefused.Raise();
}

}  // namespace Viza
