#pragma once
#include "battle/ui/canvas/game_ui_canvas.h"

namespace Viza {

/// A duel in which both play with the same towers.
class MirrorUICanvas : public GameUICanvas {
  COMPONENT(MirrorUICanvas, GameUICanvas)
};

/// Two players against the waves: the battle ends without a last duel of the kings.
class CoopUICanvas : public GameUICanvas {
 protected:
  void ShowEnd() override { ProcessGameResult(); }
  COMPONENT(CoopUICanvas, GameUICanvas)
};

}  // namespace Viza
