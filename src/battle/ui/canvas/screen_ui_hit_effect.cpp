#include "battle/ui/canvas/screen_ui_hit_effect.h"

namespace Viza {

REGISTER_COMPONENT(ScreenUIHitEffect);

}  // namespace Viza
