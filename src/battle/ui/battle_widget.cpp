#include "battle/ui/battle_widget.h"

#include "battle/ui/canvas/game_ui_canvas.h"

namespace Viza {

Battle* BattleWidget::GetBattle() const {
  if (!m_canvas) m_canvas = Object().GetHereOrAbove<GameUICanvas>();
  return m_canvas ? m_canvas->battle.Get() : nullptr;
}

Player* PlayerWidget::GetPlayer() const {
  Battle* battle = GetBattle();
  if (!battle) return nullptr;
  Player& player = side == Owner::Player ? battle->Player : battle->Opponent;
  return player.photonPlayer ? &player : nullptr;
}

}  // namespace Viza
