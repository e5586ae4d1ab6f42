#include "widgets/tabs/tab_button.h"

#include "core/popups/toast_message.h"
#include "texts/common.h"

namespace Viza {

REGISTER_COMPONENT(TabButton);
REGISTER_COMPONENT(PreparingTabButton);

void TabButton::OnCreated() {
  Button::OnCreated();
  if (!tabGroup) tabGroup = Object().GetHereOrAbove<TabGroup>();
  onClick.Add(this, [this] {
    if (disabled) return onDisabledTabClicked.Raise();
    if (tabGroup) tabGroup->OnTabSelected(*this);
  });
  if (tabGroup) tabGroup->Subscribe(*this);
}

void TabButton::OnTouchEnter(PointerEvent&) {
  if (!disabled && tabGroup) tabGroup->OnTabEnter(*this);
}
void TabButton::OnTouchExit(PointerEvent&) {
  if (!disabled && tabGroup) tabGroup->OnTabExit(*this);
}
void TabButton::Select() {
  if (!disabled) onTabSelected.Raise();
}
void TabButton::Deselect() {
  if (!disabled) onTabDeselected.Raise();
}

void PreparingTabButton::OnCreated() {
  disabled = true;
  TabButton::OnCreated();
  onDisabledTabClicked.Add(this, [] { ToastMessage::instance()->ShowMessageWithSound(Texts::comingSoon()); });
}

}  // namespace Viza
