#pragma once
#include "engine/component_type.h"
#include "engine/event.h"
#include "engine/templates.h"

namespace Viza {

/// Leaves a mark wherever the screen is touched. The mark takes itself away.
class ClickSpawner : public Component {
 public:
  Event<Vec2> onClick;  // in the object's own units
  void OnFrame() override;

 private:
  TemplateName obj;
  COMPONENT(ClickSpawner, Component, obj, onClick)
};

}  // namespace Viza
