#include "battle/ui/canvas/canvas_parts.h"
#include "battle/ui/canvas/game_ui_canvas.h"

namespace Viza {

/// The interface of the tutorial's battle: a duel's, without what a beginner doesn't need yet.
class TutorialUICanvas : public GameUICanvas {
  COMPONENT(TutorialUICanvas, GameUICanvas)
};
REGISTER_COMPONENT(TutorialUICanvas);

}  // namespace Viza
