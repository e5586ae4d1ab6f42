/*
 * Shows a spinner for as long as somebody holds the function that ShowSpinner returns. Calling the
 * function closes the spinner at once. If it is dropped without a call, its token expires, and the
 * next frame closes the spinner.
 */
#include "core/popups/spinner_popup.h"

#include "core/scenes/spotlight.h"
#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(SpinnerPopup);

void SpinnerPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
}
void SpinnerPopup::OnFrame() {
  spinnerTransform->rotation -= rotateSpeed * World::Current().GetClock().DeltaTime();
  if (m_token.expired()) Close();
}

std::function<void()> ShowSpinner() {
  BaseScene* scene = Spotlight::sceneCommand();
  // Without a scene, the caller still gets a function that it can call.
  if (!scene) return [] {};
  // Only the lifetime of this object matters, not its value.
  const auto token = std::make_shared<char>();
  const Ref<SpinnerPopup> spinner =
      &scene->OpenPopup<SpinnerPopup>([&](SpinnerPopup& popup) { popup.CloseWhenReleased(token); });
  return [spinner, token, id = spinner->ComponentID] {
    // The id has changed if the pooled spinner is in use again.
    if (spinner && spinner->ComponentID == id) CloseSafely(spinner.Get());
  };
}

}  // namespace Viza
