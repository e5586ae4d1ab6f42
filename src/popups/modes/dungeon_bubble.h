#pragma once
#include "engine/component_type.h"

namespace Viza {

/// A speech bubble that asks the player to choose a dungeon. Tapping it hides it for a while.
class DungeonBubble : public Component {
 public:
  /// Shows the bubble if the player has never completed a dungeon and hasn't just dismissed it.
  void Show();
  void DeActivate() { Object().SetActive(false); }
  void OnClick();
  COMPONENT(DungeonBubble, Component, OnClick)
};

}  // namespace Viza
