#pragma once
#include "engine/ui/button.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

/// One tab of the group around it.
class TabButton : public Button, public IHovered {
 public:
  Ref<TabGroup> tabGroup;  // the nearest above, unless the template names another
  bool disabled = false;   // it cannot be selected, but a tap on it is heard
  Event<> onTabSelected, onTabDeselected, onDisabledTabClicked;

  void Select();
  void Deselect();

  void OnCreated() override;
  void OnTouchEnter(PointerEvent&) override;
  void OnTouchExit(PointerEvent&) override;
  COMPONENT(TabButton, Button, tabGroup, disabled, onTabSelected, onTabDeselected, onDisabledTabClicked)
};

/// A tab whose content is still to come: it says so, and can't be selected.
class PreparingTabButton : public TabButton {
 public:
  void OnCreated() override;
  COMPONENT(PreparingTabButton, TabButton)
};

}  // namespace Viza
