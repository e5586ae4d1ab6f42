#include "player/guidance/guidance_target.h"

namespace Viza {

REGISTER_COMPONENT(GuidanceTarget);

}  // namespace Viza
