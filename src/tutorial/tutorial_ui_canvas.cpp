#include "battle/ui/canvas/canvas_parts.h"
#include "battle/ui/canvas/game_ui_canvas.h"

namespace Viza {

/// The interface of the tutorial's battle. It is like that of a duel, without the parts that beginners don't
/// need yet.
class TutorialUICanvas : public GameUICanvas {
  COMPONENT(TutorialUICanvas, GameUICanvas)
};
REGISTER_COMPONENT(TutorialUICanvas);

}  // namespace Viza
