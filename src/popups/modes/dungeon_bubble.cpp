#include "popups/modes/dungeon_bubble.h"

namespace Viza {

REGISTER_COMPONENT(DungeonBubble);

void DungeonBubble::OnClick() {
  DeActivate();
  Prefs::DungeonBubble::ClearAndReset();
}

}  // namespace Viza
