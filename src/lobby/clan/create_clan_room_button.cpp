#include "lobby/clan/create_clan_room_button.h"

#include "widgets/is_touch_outside.h"

namespace Viza {

REGISTER_COMPONENT(CreateClanRoomButton);

void CreateClanRoomButton::OnFrame() {
  if (IsOpen() && IsTouchOutside(Object())) Close();
}

void CreateClanRoomButton::OnModeClicked(GameMode mode) {
  Close();
  if (OnModeChosen) OnModeChosen(mode);
}

}  // namespace Viza
