// How RoomClient handles the messages of the room service.
#include <algorithm>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/world.h"
#include "online/platform/push_service.h"
#include "online/rooms/room_client.h"

namespace Viza {

void RoomClient::OnMessage(ToClient::SignedIn& message) {
  m_connectError.reset();
  m_state = State::ChoosingRegion;
  m_regions.clear();
  for (std::string& code : message.regions) m_regions.push_back({std::move(code)});
  NotifyCallbacks(&RoomCallbacks::OnConnected);
  if (fixedRegion.empty()) {
    NotifyCallbacks(&RoomCallbacks::OnRegionListReceived);
  } else {
    ConnectToRegion(fixedRegion);
  }
}

void RoomClient::OnMessage(ToClient::Refused&) { Close(DisconnectCause::AuthenticationFailed); }
void RoomClient::OnMessage(ToClient::Replaced&) { Close(DisconnectCause::Replaced); }

/// Whether the value can be a time of the server's or the client's clock.
static bool IsPlausibleTime(std::int64_t milliseconds) {
  constexpr std::int64_t kHundredYears = 100LL * 365 * 24 * 3'600 * 1'000;
  return milliseconds >= 0 && milliseconds < kHundredYears;
}

void RoomClient::OnMessage(ToClient::Pong& message) {
  if (!IsPlausibleTime(message.serviceTime) || !IsPlausibleTime(message.sentAt))
    return LogWarning("The server sent an invalid room time");
  constexpr std::int64_t kMaxRoundTripMilliseconds = 3'600'000;
  m_roundTripTime = static_cast<int>(std::clamp<std::int64_t>(
      World::Current().GetClock().RealMilliseconds() - message.sentAt, 0, kMaxRoundTripMilliseconds));
  m_clockOffsets[m_pongCount % kMaxStoredPings] = message.serviceTime - message.sentAt;
  m_roundTrips[m_pongCount++ % kMaxStoredPings] = m_roundTripTime;
  if (!m_onRegionsPinged) return;
  for (RoomRegion& region : m_regions) region.ping = m_roundTripTime;  // one server serves all regions
  m_onRegionsPinged.Take()();
}

void RoomClient::BeginRoom(ToClient::Entered& message) {
  m_room = std::make_shared<Room>(*this);
  m_room->m_name = m_roomName;
  m_room->m_maxPlayers = message.maxPlayers;
  m_room->m_isOpen = message.isOpen;
  m_room->m_localActor = message.actor;
  m_room->m_masterActor = message.master;
  for (ToClient::Member& state : message.members) {
    auto& member = *m_room->m_members.emplace_back(
        std::make_unique<RoomMember>(*m_room, state.actor, std::move(state.user)));
    member.m_isInactive = state.presence != Presence::Active;
    member.m_properties.ApplyReceived(state.properties, false);
  }
  m_room->m_properties.ApplyReceived(message.properties, false);
  m_sceneLoad.reset();
  m_objects.BeginRoom(message.firstNumber);
}

void RoomClient::EndRoom() {
  m_objects.EndRoom();
  m_room.reset();
}

void RoomClient::OnMessage(ToClient::Entered& message) {
  m_state = State::InRoom;
  m_roomCreatedAt = IsPlausibleTime(message.startedAt) ? message.startedAt : 0;
  BeginRoom(message);
  SyncClock(true);
  if (message.isNew) NotifyCallbacks(&RoomCallbacks::OnCreatedRoom);
  NotifyCallbacks(&RoomCallbacks::OnJoinedRoom);
  if (m_room) LoadMasterSceneIfChanged(message.properties);
}

void RoomClient::OnMessage(ToClient::NotEntered& refusal) {
  m_state = State::InLobby;
  const std::string message(NameOf(refusal.failure));
  NotifyCallbacks(refusal.wasCreating ? &RoomCallbacks::OnCreateRoomFailed : &RoomCallbacks::OnJoinRoomFailed,
                  refusal.failure, message);
}

void RoomClient::OnMessage(ToClient::Left&) {
  EndRoom();
  m_state = State::InLobby;
  if (!m_offline) SyncClock(true);
  NotifyCallbacks(&RoomCallbacks::OnLeftRoom);
}

void RoomClient::OnMessage(ToClient::PresenceChanged& message) {
  if (!m_room) return;
  RoomMember* member = m_room->FindMember(message.actor);
  if (!member) {
    if (message.presence == Presence::Gone) return;
    member = m_room->m_members
                 .emplace_back(std::make_unique<RoomMember>(*m_room, message.actor, std::move(message.user)))
                 .get();
  }
  member->m_isInactive = message.presence != Presence::Active;
  if (message.presence == Presence::Active)
    return NotifyCallbacks(&RoomCallbacks::OnPlayerEnteredRoom, *member);
  std::unique_ptr<RoomMember> gone;
  if (message.presence == Presence::Gone) {
    const auto it = std::ranges::find(m_room->m_members, member, &std::unique_ptr<RoomMember>::get);
    gone = std::move(*it);
    m_room->m_members.erase(it);
  }
  NotifyCallbacks(&RoomCallbacks::OnPlayerLeftOrInactive, *member);
}

void RoomClient::OnMessage(ToClient::MasterChanged& message) {
  if (!m_room) return;
  m_room->m_masterActor = message.actor;
  if (RoomMember* master = m_room->Master()) NotifyCallbacks(&RoomCallbacks::OnMasterSwitched, *master);
}

void RoomClient::OnMessage(ToClient::OpenChanged& message) {
  if (m_room) m_room->m_isOpen = message.isOpen;
}

void RoomClient::OnMessage(ToClient::PropertiesChanged& message) {
  if (!m_room) return;
  const bool isOwn = message.writer == m_room->m_localActor;
  if (message.target == 0) {
    m_room->m_properties.ApplyReceived(message.change, isOwn);
    NotifyCallbacks(&RoomCallbacks::OnRoomPropertiesUpdate, message.change);
    if (!isOwn && m_room) LoadMasterSceneIfChanged(message.change);
  } else if (RoomMember* member = m_room->FindMember(message.target)) {
    member->m_properties.ApplyReceived(message.change, isOwn);
    NotifyCallbacks(&RoomCallbacks::OnPlayerPropertiesUpdate, *member, message.change);
  }
}

void RoomClient::OnMessage(ToClient::EventRaised& message) {
  if (m_room)
    NotifyCallbacks(&RoomCallbacks::OnEvent, message.code, message.content,
                    m_room->FindMember(message.sender));
}

void RoomClient::OnMessage(ToClient::Called& message) {
  if (m_room)
    NotifyCallbacks(&RoomCallbacks::OnRemoteCall, message.name, message.values,
                    m_room->FindMember(message.sender));
}

void RoomClient::OnMessage(ToClient::PushMessage& message) {
  PushService::Instance().OnMessageArrived({{message.action, message.value}});
}

}  // namespace Viza
