#include "lobby/battle/battle_panel.h"

namespace Viza {

REGISTER_COMPONENT(BattlePanel);

}  // namespace Viza
