#include "battle/core/battle_host.h"

#include "online/rooms/room.h"

namespace Viza {

void BattleHost::OnMasterSwitched(RoomMember& master) {
  if (!Battle || !master.IsLocal()) return;
  for (Player* side : Battle->sides)
    for (Monster* monster : side->MonsterManager.Monsters()) monster->TakeOver();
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

void BattleHost::OnEvent(int code, const RoomTable& content, RoomMember*) {
  if (!Battle) return;
  for (Player* side : Battle->sides) side->InstallationManager.OnNetworkEvent(code, content);
}

}  // namespace Viza
