#pragma once
#include "engine/draw/graphic.h"
#include "engine/draw/sprite.h"

namespace Viza {

class Battle;

/// A field, or the land around the lobby. In a wide window the land goes on to both sides, in pictures that a
/// narrow one never loads. A field's colour is that of the ground.
class FieldGround : public Graphic {
 public:
  void OnCreated() override;
  void Draw(Painter& painter) override;

 private:
  Sprite sprite, m_left, m_right;
  COMPONENT(FieldGround, Graphic, sprite)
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
