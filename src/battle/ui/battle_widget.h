#pragma once
#include "battle/core/battle.h"
#include "engine/component_type.h"

namespace Viza {

class GameUICanvas;

/// Base of the parts of a battle's interface: each finds the battle through the canvas that it lies on.
class BattleWidget : public Component {
 protected:
  /// Null until the canvas shows one.
  Battle* GetBattle() const;

 private:
  mutable Ref<GameUICanvas> m_canvas;
  COMPONENT(BattleWidget, Component)
};

/// Base of what shows one of the two sides.
class SideWidget : public BattleWidget {
 protected:
  Owner side = Owner::Player;
  /// Null until a member of the room plays this side.
  Player* GetPlayer() const;
  COMPONENT(SideWidget, BattleWidget, side)
};

}  // namespace Viza
