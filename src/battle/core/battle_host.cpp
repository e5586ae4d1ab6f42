#include "battle/core/battle_host.h"

#include "battle/core/rpc_message_sender.h"
#include "battle/core/tower_skill_fx_factor.h"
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

void BattleHost::OnCall(const std::string& name, const RoomValues& values, RoomMember*) {
  if (!Battle || name != RPCMessageSender::ReceivedTowerSkillFx) return;
  if (const auto fx = TowerSkillFxFactor::Decode(values))
    Battle->SideOf(fx->PlayerId).ShowTowerSkillFx(fx->Position, fx->SkillType);
}

}  // namespace Viza
