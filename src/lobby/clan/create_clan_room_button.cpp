#include "lobby/clan/create_clan_room_button.h"

#include "widgets/has_touch_begun_outside.h"

namespace Viza {

REGISTER_COMPONENT(CreateClanRoomButton);

void CreateClanRoomButton::OnFrame() {
  if (IsOpen() && HasTouchBegunOutside(Object())) Close();
}

void CreateClanRoomButton::OnModeClicked(GameMode mode) {
  Close();
  if (OnModeChosen) OnModeChosen(mode);
}

}  // namespace Viza
