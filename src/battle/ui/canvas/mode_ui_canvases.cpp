#include "battle/ui/canvas/mode_ui_canvases.h"

#include "battle/ui/canvas/canvas_parts.h"

namespace Viza {

REGISTER_COMPONENT(MirrorUICanvas);
REGISTER_COMPONENT(CoopUICanvas);

}  // namespace Viza
