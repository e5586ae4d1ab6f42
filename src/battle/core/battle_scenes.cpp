#include "battle/core/battle_scenes.h"

namespace Viza {

REGISTER_COMPONENT(BattleScene);
REGISTER_COMPONENT(MirrorScene);
REGISTER_COMPONENT(CoopScene);
REGISTER_COMPONENT(DungeonScene);

}  // namespace Viza
