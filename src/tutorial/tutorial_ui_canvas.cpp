#include "battle/ui/canvas/canvas_parts.h"
#include "battle/ui/canvas/game_ui_canvas.h"

namespace Viza {

/// The interface of the tutorial's battle and of balance tests. It is like that of a duel, but has fewer
/// parts.
class TutorialUICanvas : public GameUICanvas {
  COMPONENT(TutorialUICanvas, GameUICanvas)
};
REGISTER_COMPONENT(TutorialUICanvas);

}  // namespace Viza
