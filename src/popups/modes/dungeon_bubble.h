#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Tells a newcomer what to do with the list of dungeons. A tap sends it away for a while.
class DungeonBubble : public Component {
 public:
  void Show();
  void DeActivate() { Object().SetActive(false); }
  void OnClick();
  COMPONENT(DungeonBubble, Component, OnClick)
};

}  // namespace Viza
