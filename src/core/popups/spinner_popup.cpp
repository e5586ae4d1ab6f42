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
  spinnerTransform->rotation -= rotateSpeed * World::Current().GetClock().FrameTime();
}

std::function<void()> ShowSpinner() {
  BaseScene* scene = Spotlight::sceneCommand();
  const Ref<Popup> spinner = scene ? &scene->OpenPopup<SpinnerPopup>() : nullptr;
  return [spinner, id = spinner ? spinner->ComponentID : 0] {
    if (spinner && spinner->ComponentID == id)
      CloseSafely(spinner.Get());  // it is pooled: another may wait in it
  };
}

}  // namespace Viza
