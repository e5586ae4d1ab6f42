#pragma once
#include "engine/draw/graphic.h"
#include "engine/draw/sprite.h"

namespace Viza {

class Battle;

/// Draws the ground of a battle, or the landscape of the lobby. In a wide window, also draws pictures on both
/// sides. `colour` isn't drawn; it tints the dice that can't be used now (see NormalTowerBase::IsDarkened).
class FieldGround : public Graphic {
 public:
  void OnCreated() override;
  void Draw(Painter& painter) override;

 private:
  Sprite sprite, m_leftSprite, m_rightSprite;
  COMPONENT(FieldGround, Graphic, sprite)
};

/// The background of a battle. Each child is for one mode, and each of its children is a field. One field is
/// shown.
class GameFieldBack : public Component {
 public:
  void Show(const Battle& battle);
  /// The `colour` of the shown FieldGround.
  Colour FieldColor = kDarkViolet;

 private:
  COMPONENT(GameFieldBack, Component)
};

}  // namespace Viza
