#pragma once
#include "engine/component_type.h"
#include "engine/ui/pointer.h"
#include "engine/ui/selection.h"

namespace Viza {

/// Base of widgets that open a panel, and close it when the player touches elsewhere.
class UIComponent : public Component, public ITouchDown, public ISelectable {
 public:
  int ComponentID = 0;
  bool OnlyButtonClosable = false;

  bool IsSelected() const { return Selection::Current() == &Object(); }

  bool CanBeSelected() const override { return true; }
  void OnTouchDown(PointerEvent&) override { Selection::Set(&Object()); }
  COMPONENT(UIComponent, Component, OnlyButtonClosable)
};

}  // namespace Viza
