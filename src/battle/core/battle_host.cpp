#include "battle/core/battle_host.h"

#include "online/rooms/room.h"

namespace Viza {

void BattleHost::OnMasterSwitched(RoomMember&) {
  if (Battle) Battle->OnMasterSwitched();
}

void BattleHost::OnRoomPropertiesUpdate(const RoomTable& changed) {
  if (!Battle) return;
  Battle->GSM->OnRoomPropChanged(changed);
  Battle->OnRoomPropChanged(changed);
}

void BattleHost::OnPlayerPropertiesUpdate(RoomMember& member, const RoomTable& changed) {
  if (!Battle) return;
  for (Player* side : Battle->sides)
    if (side->photonPlayer.Get() == &member) side->OnUpdateProperty(changed);
}

void BattleHost::OnEvent(int code, const RoomTable& content, RoomMember* sender) {
  if (Battle) Battle->OnEvent(code, content, sender);
}

}  // namespace Viza
