#include "battle/core/battle_runner.h"

#include "battle/core/rpc_message_sender.h"
#include "battle/core/tower_skill_fx_factor.h"
#include "online/rooms/room_client.h"

namespace Viza {

/// Ends the battle as a surrender if `member` has left the room for good. If the battle hasn't begun, cancels
/// it instead. A player who has only lost the connection is still a member of the room.
void BattleRunner::OnPlayerLeftOrInactive(RoomMember& member) {
  const Room* room = RoomClient::Instance().CurrentRoom();
  const bool isMemberGone = room && !room->FindMember(member.ActorNumber());
  if (!battle || !isMemberGone) return;
  for (Player* side : battle->sides)
    if (side->photonPlayer.Get() == &member) side->CacheProperties();
  if (battle->GSM->IsEndSquenceState()) return;
  if (!battle->HasStarted() || !battle->GSM->gameStateInfo.loaded) return battle->Aborted.Raise();
  battle->Finish(nullptr, true);
}

void BattleRunner::OnMasterSwitched(RoomMember&) {
  if (battle) battle->OnMasterSwitched();
}

void BattleRunner::OnRoomPropertiesUpdate(const RoomTable& changed) {
  if (!battle) return;
  battle->GSM->OnRoomPropChanged(changed);
  battle->OnRoomPropChanged(changed);
}

void BattleRunner::OnPlayerPropertiesUpdate(RoomMember& member, const RoomTable& changed) {
  if (!battle) return;
  for (Player* side : battle->sides)
    if (side->photonPlayer.Get() == &member) side->OnUpdateProperty(changed);
}

void BattleRunner::OnEvent(int code, const RoomTable& content, RoomMember* sender) {
  if (battle) battle->OnEvent(code, content, sender);
}

void BattleRunner::OnRemoteCall(const std::string& name, const RoomValues& values, RoomMember*) {
  if (!battle || name != RPCMessageSender::ReceivedTowerSkillFx) return;
  const auto fx = TowerSkillFxFactor::Decode(values);
  if (Player* side = fx ? battle->FindSide(fx->PlayerId) : nullptr)
    side->ShowTowerSkillFx(fx->Position, fx->SkillType);
}

}  // namespace Viza
