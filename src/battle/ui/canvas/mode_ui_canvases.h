#pragma once
#include "battle/ui/canvas/game_ui_canvas.h"

namespace Viza {

/// For duels in which both players have the same deck.
class MirrorUICanvas : public GameUICanvas {
  COMPONENT(MirrorUICanvas, GameUICanvas)
};

/// For two partners against the waves. Opens the result screen at once, without the ending sequence of a
/// duel.
class CoopUICanvas : public GameUICanvas {
 protected:
  void ShowEnding() override { ProcessGameResult(); }
  COMPONENT(CoopUICanvas, GameUICanvas)
};

}  // namespace Viza
