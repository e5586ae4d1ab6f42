#include "widgets/tabs/tab_button.h"

namespace Viza {

REGISTER_COMPONENT(TabButton);

void TabButton::OnCreated() {
  Button::OnCreated();
  if (!tabGroup) tabGroup = Object().GetAbove<TabGroup>();
  onClick.Add(this, [this] {
    if (disabled) return onDisabledTabClicked.Raise();
    tabGroup->OnTabSelected(*this);
    onTabClicked.Raise();
  });
  tabGroup->Subscribe(*this);
}

void TabButton::OnTouchEnter(PointerEvent&) {
  if (!disabled) tabGroup->OnTabEnter(*this);
}
void TabButton::OnTouchExit(PointerEvent&) {
  if (!disabled) tabGroup->ResetTabs();
}
void TabButton::Select() {
  if (!disabled) onTabSelected.Raise();
}
void TabButton::Deselect() {
  if (!disabled) onTabDeselected.Raise();
}

}  // namespace Viza
