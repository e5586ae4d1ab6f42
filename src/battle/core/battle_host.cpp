#include "battle/core/battle_host.h"

#include "battle/core/rpc_message_sender.h"
#include "battle/core/tower_skill_fx_factor.h"
#include "online/rooms/room_client.h"

namespace Viza {

/// Who has only lost the connection is still a member. Who gives up the place gives up the battle, and before
/// its start there is none without both.
void BattleHost::OnPlayerLeftRoom(RoomMember& member) {
  const Room* room = RoomClient::Instance().CurrentRoom();
  const bool isGone = room && !room->FindMember(member.ActorNumber());
  if (!Battle || !isGone) return;
  for (Player* side : Battle->sides)
    if (side->photonPlayer.Get() == &member) side->OnMemberLeft();
  if (Battle->GSM->IsEndSquenceState()) return;
  if (!Battle->GSM->gameStateInfo.loaded) return Battle->Left.Raise();
  Battle->Finish(nullptr, true);
}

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
