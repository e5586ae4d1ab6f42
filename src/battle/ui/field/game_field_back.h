#pragma once
#include "engine/component_type.h"
#include "engine/draw/colour.h"

namespace Viza {

class Battle;

/// What colour the ground of a field has.
class FieldGround : public Component {
 public:
  Colour colour;
  COMPONENT(FieldGround, Component, colour)
};

/// The ground of a battle. Each child is a mode, and each of its children a field, of which one is shown.
class GameFieldBack : public Component {
 public:
  void Show(const Battle& battle);
  /// What is covered sinks into it.
  Colour FieldColor = kInk;

 private:
  COMPONENT(GameFieldBack, Component)
};

}  // namespace Viza
