#include "popups/modes/dungeon_bubble.h"

#include "core/device/prefs.h"
#include "player/player_data.h"

namespace Viza {

REGISTER_COMPONENT(DungeonBubble);

void DungeonBubble::Show() {
  const bool isNew = PlayerData::instance().dungeon.completedDungeonLevels.empty();
  Object().SetActive(isNew && Prefs::DungeonBubble::IsEnable());
}

void DungeonBubble::OnClick() {
  DeActivate();
  Prefs::DungeonBubble::ClearAndReset();
}

}  // namespace Viza
