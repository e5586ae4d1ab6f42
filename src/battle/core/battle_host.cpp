#include "battle/core/battle_host.h"

#include "battle/core/rpc_message_sender.h"
#include "battle/core/tower_skill_fx_factor.h"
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

void BattleHost::OnCall(const std::string& name, const RoomValues& values, RoomMember*) {
  if (!Battle || name != RPCMessageSender::ReceivedTowerSkillFx) return;
  const auto fx = TowerSkillFxFactor::Decode(values);
  if (Player* side = fx ? Battle->FindSide(fx->PlayerId) : nullptr)
    side->ShowTowerSkillFx(fx->Position, fx->SkillType);
}

}  // namespace Viza
