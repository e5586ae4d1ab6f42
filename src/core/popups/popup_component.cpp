/*
 * Holds what popups and covers share: order, selection and closing. Close only sends a request;
 * PopupManager then updates its stack and calls CloseByManager, which closes the cover in the same
 * way.
 */
#include "core/popups/popup_component.h"

#include "core/popups/popup_back_cover.h"

namespace Viza {

void PopupComponent::OnCreated() { Object().tag = TagStr; }

void PopupComponent::Open() {
  if (const auto request = OnOpenRequested) request();
  Opened = true;
}
void PopupComponent::Close() {
  // Runs a copy, so that the function survives if the popup is opened again meanwhile and its
  // request is replaced.
  if (const auto request = OnCloseRequested) request();
}

void PopupComponent::SetOrder(int order) {
  if (!canvas) canvas = Object().Get<Canvas>();
  if (canvas) canvas->SetOrder(order);
}
int PopupComponent::GetOrder() const { return canvas ? canvas->order : 0; }
void PopupComponent::SetCover(PopupBackCover* cover) { m_cover = cover; }

bool PopupComponent::IsSelected() const {
  const SceneObject* selected = Selection::Current();
  // With nothing selected, or an object that isn't tagged as a popup, the result is true.
  return !selected || selected->tag != TagStr || selected == &Object();
}
void PopupComponent::OnFocused() { Selection::Set(&Object()); }
void PopupComponent::OnTouchDown(PointerEvent&) { Selection::Set(&Object()); }

void PopupComponent::CloseByManager() { CloseSafely(m_cover.Get()); }

void CloseSafely(PopupComponent* component) {
  if (component) component->Close();
}

}  // namespace Viza
