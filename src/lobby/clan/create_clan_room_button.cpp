#include "lobby/clan/create_clan_room_button.h"

#include "widgets/touched_elsewhere.h"

namespace Viza {

REGISTER_COMPONENT(CreateClanRoomButton);

void CreateClanRoomButton::OnFrame() {
  if (IsOpen() && TouchedElsewhere(Object())) Close();
}

void CreateClanRoomButton::OnMode(GameMode mode) {
  Close();
  if (Chosen) Chosen(mode);
}

}  // namespace Viza
