#include "core/popups/spinner_popup.h"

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

}  // namespace Viza
