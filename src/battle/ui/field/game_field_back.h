#pragma once
#include "engine/component_type.h"

namespace Viza {

class Battle;

/// The ground of a battle. Each child is a mode, and each of its children a field, of which one is shown.
class GameFieldBack : public Component {
 public:
  void Show(const Battle& battle);

 private:
  COMPONENT(GameFieldBack, Component)
};

}  // namespace Viza
