#include "battle/ui/dungeon/dungeon_ui_canvas.h"

#include "battle/ui/canvas/canvas_parts.h"
#include "battle/ui/dungeon/dungeon_guide.h"

namespace Viza {

REGISTER_COMPONENT(DungeonUICanvas);

void DungeonUICanvas::UpdateScreens() {
  const GameStateInfo& info = battle->GSM->gameStateInfo;
  if (info.gameState == GameState::Wave && info.currentStateProgress > PhaseStep::Announced) {
    dungeonGuide->UpdateWaveRound();
  } else {
    dungeonGuide->Hide();
  }
  CoopUICanvas::UpdateScreens();
}

}  // namespace Viza
