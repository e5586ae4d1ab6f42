#include "worlds/one_scene.h"

namespace Viza {

REGISTER_COMPONENT(SmallScene);

}  // namespace Viza
