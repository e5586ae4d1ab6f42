#pragma once
#include "engine/ui/button.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

class TabButton : public Button, public IHovered {
 public:
  Ref<TabGroup> tabGroup;  // the nearest one among this object's parents, unless the template sets another
  bool disabled = false;   // a tap doesn't select it, but raises onDisabledTabClicked
  Event<> onTabSelected, onTabDeselected, onDisabledTabClicked;

  void Select();
  void Deselect();

  void OnCreated() override;
  void OnTouchEnter(PointerEvent&) override;
  void OnTouchExit(PointerEvent&) override;
  COMPONENT(TabButton, Button, tabGroup, disabled, onTabSelected, onTabDeselected, onDisabledTabClicked)
};

/// A tab whose content doesn't exist yet. A tap shows a message instead of selecting it.
class PreparingTabButton : public TabButton {
 public:
  void OnCreated() override;
  COMPONENT(PreparingTabButton, TabButton)
};

}  // namespace Viza
