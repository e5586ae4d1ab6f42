// How RoomClient handles the messages of the room service.
#include <algorithm>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/world.h"
#include "online/platform/push_service.h"
#include "online/rooms/room_client.h"

namespace Viza {

void RoomClient::Hear(ToClient::Welcome& news) {
  m_obstacle.reset();
  m_state = State::Choosing;
  m_regions.clear();
  for (std::string& code : news.regions) m_regions.push_back({std::move(code)});
  Tell(&RoomCallbacks::OnConnected);
  if (fixedRegion.empty()) {
    Tell(&RoomCallbacks::OnRegionListReceived);
  } else {
    ConnectToRegion(fixedRegion);
  }
}

void RoomClient::Hear(ToClient::Refused&) { Close(DisconnectCause::AuthenticationFailed); }
void RoomClient::Hear(ToClient::Replaced&) { Close(DisconnectCause::Replaced); }

/// Whether the value can be a time of the server's or the client's clock.
static bool IsTime(std::int64_t milliseconds) {
  constexpr std::int64_t kHundredYears = 100LL * 365 * 24 * 3'600 * 1'000;
  return milliseconds >= 0 && milliseconds < kHundredYears;
}

void RoomClient::Hear(ToClient::Pong& news) {
  if (!IsTime(news.serviceTime) || !IsTime(news.sentAt))
    return LogWarning("The server sent an invalid room time");
  m_roundTripTime = static_cast<int>(World::Current().GetClock().SystemMilliseconds() - news.sentAt);
  m_offsets[m_pongs % kPings] = news.serviceTime - news.sentAt;
  m_roundTrips[m_pongs++ % kPings] = m_roundTripTime;
  if (!m_regionsPinged) return;
  for (RoomRegion& region : m_regions) region.ping = m_roundTripTime;  // one server serves all regions
  m_regionsPinged.Take()();
}

void RoomClient::EnterRoom(ToClient::Entered& news) {
  m_room = std::make_shared<Room>(*this);
  m_room->m_name = m_roomName;
  m_room->m_maxPlayers = news.maxPlayers;
  m_room->m_isOpen = news.isOpen;
  m_room->m_localActor = news.actor;
  m_room->m_masterActor = news.master;
  for (ToClient::Member& state : news.members) {
    auto& member = *m_room->m_members.emplace_back(
        std::make_unique<RoomMember>(*m_room, state.actor, std::move(state.user)));
    member.m_isInactive = state.presence != Presence::Active;
    member.m_properties.Hear(state.properties, false);
  }
  m_room->m_properties.Hear(news.properties, false);
  m_sceneLoad.reset();
  m_objects.BeginRoom(news.firstNumber);
}

void RoomClient::EndRoom() {
  m_objects.EndRoom();
  m_room.reset();
}

void RoomClient::Hear(ToClient::Entered& news) {
  m_state = State::InRoom;
  m_roomStart = IsTime(news.startedAt) ? news.startedAt : 0;
  EnterRoom(news);
  SyncClock(true);
  if (news.isNew) Tell(&RoomCallbacks::OnCreatedRoom);
  Tell(&RoomCallbacks::OnJoinedRoom);
  if (m_room) FollowScene(news.properties);
}

void RoomClient::Hear(ToClient::NotEntered& news) {
  m_state = State::InLobby;
  const std::string message(NameOf(news.failure));
  Tell(news.wasCreating ? &RoomCallbacks::OnCreateRoomFailed : &RoomCallbacks::OnJoinRoomFailed, news.failure,
       message);
}

void RoomClient::Hear(ToClient::Left&) {
  EndRoom();
  m_state = State::InLobby;
  if (!m_offline) SyncClock(true);
  Tell(&RoomCallbacks::OnLeftRoom);
}

void RoomClient::Hear(ToClient::PresenceChanged& news) {
  if (!m_room) return;
  RoomMember* member = m_room->FindMember(news.actor);
  if (!member) {
    if (news.presence == Presence::Gone) return;
    member = m_room->m_members
                 .emplace_back(std::make_unique<RoomMember>(*m_room, news.actor, std::move(news.user)))
                 .get();
  }
  member->m_isInactive = news.presence != Presence::Active;
  if (news.presence == Presence::Active) return Tell(&RoomCallbacks::OnPlayerEnteredRoom, *member);
  std::unique_ptr<RoomMember> gone;
  if (news.presence == Presence::Gone) {
    const auto place = std::ranges::find(m_room->m_members, member, &std::unique_ptr<RoomMember>::get);
    gone = std::move(*place);
    m_room->m_members.erase(place);
  }
  Tell(&RoomCallbacks::OnPlayerLeftRoom, *member);
}

void RoomClient::Hear(ToClient::MasterChanged& news) {
  if (!m_room) return;
  m_room->m_masterActor = news.actor;
  if (RoomMember* master = m_room->Master()) Tell(&RoomCallbacks::OnMasterSwitched, *master);
}

void RoomClient::Hear(ToClient::OpenChanged& news) {
  if (m_room) m_room->m_isOpen = news.isOpen;
}

void RoomClient::Hear(ToClient::Changed& news) {
  if (!m_room) return;
  const bool isOwn = news.writer == m_room->m_localActor;
  if (news.target == 0) {
    m_room->m_properties.Hear(news.change, isOwn);
    Tell(&RoomCallbacks::OnRoomPropertiesUpdate, news.change);
    if (!isOwn && m_room) FollowScene(news.change);
  } else if (RoomMember* member = m_room->FindMember(news.target)) {
    member->m_properties.Hear(news.change, isOwn);
    Tell(&RoomCallbacks::OnPlayerPropertiesUpdate, *member, news.change);
  }
}

void RoomClient::Hear(ToClient::Raised& news) {
  if (m_room) Tell(&RoomCallbacks::OnEvent, news.code, news.content, m_room->FindMember(news.sender));
}

void RoomClient::Hear(ToClient::Called& news) {
  if (m_room) Tell(&RoomCallbacks::OnCall, news.name, news.values, m_room->FindMember(news.sender));
}

void RoomClient::Hear(ToClient::Pushed& news) {
  PushService::Instance().Receive({{news.action, news.value}});
}

}  // namespace Viza
