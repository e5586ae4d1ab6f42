#pragma once
#include "engine/component_type.h"
#include "engine/event.h"
#include "engine/templates.h"

namespace Viza {

/// Shows a mark wherever the player clicks or touches the screen. The mark removes itself.
class ClickSpawner : public Component {
 public:
  Event<Vec2> onClick;  // passes the position in the object's coordinates
  void OnFrame() override;

 private:
  TemplateName obj;
  COMPONENT(ClickSpawner, Component, obj, onClick)
};

}  // namespace Viza
