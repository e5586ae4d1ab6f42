#include "player/session/online_manager.h"

#include <algorithm>

#include "engine/device/application.h"
#include "engine/device/preferences.h"
#include "engine/device/web.h"
#include "engine/json.h"
#include "online/rooms/room_client.h"
#include "online/rooms/room_name_records.h"
#include "player/backend/room_service_request.h"
#include "rules/constants.h"
#include "rules/for_debug.h"

namespace Viza {

static constexpr std::string_view kCurrentRoomName = "CurrentRoomName";  // a preference: the way back

void OnlineManager::OnCreated() {
  if (*instance && *instance != this) return Destroy(&Object());
  *instance = this;
  Object().KeepAcrossScenes();
}

void OnlineManager::Leave(const Referable* owner, std::function<void()> afterLeave, bool) {
  Preferences::Delete(kCurrentRoomName);
  if (RoomClient::Instance().LeaveRoom()) {
    handlerAfterLeaveRoom.Set(owner, std::move(afterLeave));
  } else if (afterLeave) {
    afterLeave();
  }
  quickMatchStartTimestamp = 0;
}

void OnlineManager::OnLeftRoom() {
  ClearPropActions();
  handlerAfterLeaveRoom.Take()();
}

// ---- For the battle in the room

RoomMember* OnlineManager::GetOpponentPlayer() {
  const Room* room = RoomClient::Instance().CurrentRoom();
  if (!room || room->Members().size() != Constants::maxPlayerCount) return nullptr;
  RoomMember* other = room->LocalMember()->Next();
  return other->IsInactive() ? nullptr : other;
}

void OnlineManager::DisconnectIfNeeded() {
  RoomClient& client = RoomClient::Instance();
  if (!client.IsMaster() || ForDebug::devSingleMode || client.keepAliveInBackground <= 0) return;
  const RoomMember* other = GetOpponentPlayer();
  if (!other) return;
  client.CurrentRoom()->SetMaster(*other);
  client.SendAllNow();
}

void OnlineManager::RequestBotRejoin() {
  const Room* room = RoomClient::Instance().CurrentRoom();
  if (!room) return;
  const RequestBotRejoin::RequestParam request{RoomClient::Instance().Region(), Application::current->version,
                                               room->Name()};
  SendAndForget(RoomServiceRequest("/requestrejoin", WriteJson(request), Constants::sendWebRequestTimeout));
}

void OnlineManager::AddRoomPropAction(const Referable* owner, PropertyHandler handler) {
  const auto isSame = [&](const PropAction& action) {
    return action.actor == 0 && action.owner == Ref<const Referable>(owner);
  };
  if (std::ranges::none_of(propActions, isSame)) propActions.push_back({0, owner, std::move(handler)});
}

void OnlineManager::AddPropAction(const RoomMember& player, const Referable* owner, PropertyHandler handler) {
  const int actor = player.ActorNumber();
  if (std::ranges::find(propActions, actor, &PropAction::actor) == propActions.end())
    propActions.push_back({actor, owner, std::move(handler)});
}

void OnlineManager::ClearPropActions() { propActions.clear(); }

void OnlineManager::CallPropActions(int actor, const RoomTable& changed) {
  for (const PropAction& action : std::vector(propActions))  // they may end the game
    if (action.actor == actor && action.owner) action.handler(changed);
}

void OnlineManager::OnRoomPropertiesUpdate(const RoomTable& changed) { CallPropActions(0, changed); }
void OnlineManager::OnPlayerPropertiesUpdate(RoomMember& player, const RoomTable& changed) {
  CallPropActions(player.ActorNumber(), changed);
}

}  // namespace Viza
