/*
 * Raises a popup's events and ends its use. Closing leaves time for the animation before the
 * object goes back to its pool.
 */
#include "core/popups/popup.h"

#include "core/objects/object_pool.h"

namespace Viza {

static constexpr float kCloseSeconds = 0.2f;

void Popup::OnCreated() {
  PopupComponent::OnCreated();
  animator = Object().Get<Animator>();
}
void Popup::OnStarted() { onOpen.Raise(); }

void Popup::CloseByManager() {
  PopupComponent::CloseByManager();
  onClose.Raise();
  // Removed only after onClose was raised, so its listeners still hear of this closing.
  onOpen.RemoveCodeHandlers();
  onClose.RemoveCodeHandlers();
  // Destroying the old owner drops the calls still waiting from CallAfter.
  m_callOwner = std::make_unique<Referable>();
  if (!animator) return ReturnOrDestroy(Object());
  if (animator->HasState("Close")) animator->Play("Close");
  StartRoutine(DestroyPopup(), m_routine);
}

Routine Popup::DestroyPopup() {
  co_await Seconds{kCloseSeconds};
  ReturnOrDestroy(Object());
}

}  // namespace Viza
