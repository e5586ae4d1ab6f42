#include "battle/ui/canvas/mode_ui_canvases.h"

#include "battle/ui/canvas/canvas_parts.h"

namespace Viza {

REGISTER_COMPONENT(MirrorUICanvas);
REGISTER_COMPONENT(CoopUICanvas);

void CoopUICanvas::UpdateScreens() {
  const GameStateInfo& info = Battle->GSM->gameStateInfo;
  if (info.gameState > GameState::Ending) return;
  if (info.loaded) HideLoadingScreen();
  if (info.waveRound >= 1) ShowPhaseScreens();
  if (Battle->GSM->IsEndSquenceState()) ProcessGameResult();
}

}  // namespace Viza
