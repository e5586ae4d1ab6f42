#include "battle/loading/mirror_loading_screen.h"

#include "battle/ui/viza_set.h"
#include "online/rooms/room_client.h"

namespace Viza {

REGISTER_COMPONENT(MirrorLoadingScreen);

void MirrorLoadingScreen::Setup() {
  ShowRandomHint();
  const Room* room = RoomClient::Instance().CurrentRoom();
  if (!room) LogWarning("[mirror] set opponent failed");
  const RoomMember* other = Opponent();
  opponentName->text = other ? NicknameOf(*other) : "";
  if (const RoomMember* self = room ? room->LocalMember() : nullptr) {
    playerDeck->Setup(*self);
    playerName->text = NicknameOf(*self);
  }
}

}  // namespace Viza
