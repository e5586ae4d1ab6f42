#pragma once
#include "battle/core/battle.h"
#include "engine/component_type.h"

namespace Viza {

class GameUICanvas;

/// Base class of the widgets in a battle's interface. They find the battle through the GameUICanvas that
/// contains them.
class BattleWidget : public Component {
 protected:
  /// Null if there is no canvas, or if it isn't bound to a battle.
  Battle* GetBattle() const;

 private:
  mutable Ref<GameUICanvas> m_canvas;
  COMPONENT(BattleWidget, Component)
};

/// Base class of widgets that show one of the two sides.
class PlayerWidget : public BattleWidget {
 protected:
  Owner side = Owner::Player;
  /// Null if there is no battle, or if the side has no RoomMember.
  Player* GetPlayer() const;
  COMPONENT(PlayerWidget, BattleWidget, side)
};

}  // namespace Viza
