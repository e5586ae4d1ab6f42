// How a search finds a friend's room, or creates a room for a friend.
#include "engine/device/application.h"
#include "engine/format.h"
#include "engine/json.h"
#include "engine/log.h"
#include "online/rooms/room_client.h"
#include "player/backend/room_service_request.h"
#include "player/player_progress.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "player/session/play_fab_auth_service.h"
#include "player/session/rejoin_info.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/constants/online.h"
#include "texts/modes.h"

namespace Viza {

void MatchSearch::StartFriendMatch(const FriendRoom& room) {
  m_role = room.create ? Role::Host : Role::Guest;
  roomJoinRetryMaxCount = room.failRetryCount;
  handlerAfterSucceedToCreateRoomForFriend.Set(m_match.owner.Get(), room.afterCreateRoomSuccess);
  handlerAfterSucceedToSyncWithFriend.Set(m_match.owner.Get(), room.afterSuccess);
  roomIdForWithFriend = room.id;
  constexpr double kMaxWaitSeconds = 60;
  m_waitForFriendUntil = CappedRealTime() + kMaxWaitSeconds;
  StartSearch();
}

Routine MatchSearch::FindFriendMatch() {
  Log(Format("friend match : {0} {1}", m_role == Role::Host, roomIdForWithFriend));
  co_await Disconnect();
  co_await RequestFriendRoom();
  if (friendRoomName.empty()) co_return GiveUp();
  Log("Friend match : " + friendRoomName);
  co_await ConnectForMatch(getRegionFromRoomName(friendRoomName));
  m_role == Role::Host ? CreateRoom(friendRoomName, true)
                       : void(RoomClient::Instance().JoinRoom(friendRoomName));
}

/// Returns the title of the mode or dungeon that `reason` names, or an empty string. The server sends such a
/// reason if the friend's room is for another mode or dungeon.
static std::string TitleOfGame(const std::string& reason) {
  const auto mode = ValueOf<GameMode>(reason);
  return mode ? std::string(Texts::GetGameModeString(*mode)) : TitleOfDungeon(reason);
}

/// Looks for the room with the password `roomIdForWithFriend`, and sets `friendRoomName`. If this fails and
/// the player is the host, requests a password for a new room.
Routine MatchSearch::RequestFriendRoom() {
  const std::string& user = *PlayFabAuthService::PlayFabId;
  const std::string mode(NameOf(m_match.gameMode)), version = Application::current->version;
  const RetryPolicy retryPolicy{.maxDelaySeconds = 1};
  friendRoomName.clear();
  if (!roomIdForWithFriend.empty()) {
    const CheckPasswordRoomInfo::RequestParam request{user, roomIdForWithFriend, mode, version,
                                                      m_match.dungeonId};
    co_await CallRoomService("/checkpasswordroom", WriteJson(request), retryPolicy,
                             [this](const WebReply& reply) { return OnFindRoomReply(reply); });
  }
  if (m_role == Role::Host && friendRoomName.empty()) {
    const std::string region = Session().Regions().front();
    const CreatePasswordRoomInfo::RequestParam request{user, mode, version, region, m_match.dungeonId};
    co_await CallRoomService("/createpasswordroom", WriteJson(request), retryPolicy,
                             [=, this](const WebReply& reply) { return OnCreateRoomReply(region, reply); });
  }
}

RequestResult MatchSearch::SelectFriendRoom(const std::string& id, const std::string& region) {
  failure = {};
  roomIdForWithFriend = id;
  friendRoomName = GameModeHelper::GetRoomNameWF(region, Application::current->version, m_match.gameMode,
                                                 m_match.dungeonId, m_match.dungeonLevel, id);
  return RequestResult::Succeeded;
}

RequestResult MatchSearch::OnCreateRoomReply(const std::string& region, const WebReply& reply) {
  const auto created = ReadJson<CreatePasswordRoomInfo>(reply.body);
  if (created && created->success) return SelectFriendRoom(created->data.password, region);
  if (!created || !created->data.tooMany) return RequestResult::NoReply;
  failure = MatchFailure::TooManyRooms;
  return RequestResult::Refused;
}

/// Reads the reply about the friend's room. If the friend is away, the guest waits for a while.
RequestResult MatchSearch::OnFindRoomReply(const WebReply& reply) {
  const auto found = ReadJson<CheckPasswordRoomInfo>(reply.body);
  if (!found || !found->success) return RequestResult::NoReply;
  if (found->data.reason == CheckPasswordRoomInfo::kHostAway) {
    failure = MatchFailure::FriendAway;
    // Restarts the timeout of HasLostConnection(), because the server has replied.
    m_roomWaitStartedAt = CappedRealTime();
    return CappedRealTime() < m_waitForFriendUntil ? RequestResult::NoReply : RequestResult::Refused;
  }
  if (found->data.check) return SelectFriendRoom(roomIdForWithFriend, found->data.region);
  Log("check password failed, reason = " + found->data.reason);
  friendsGameTitle = TitleOfGame(found->data.reason);
  failure = !friendsGameTitle.empty()                                ? MatchFailure::OtherMode
            : found->data.reason == CheckPasswordRoomInfo::kHostGone ? MatchFailure::FriendLeftRoom
            : found->data.reason == CheckPasswordRoomInfo::kTooManyWrongPasswords
                ? MatchFailure::TooManyWrongPasswords
                : MatchFailure::Unknown;
  return RequestResult::Refused;
}

/// Called when the friend's room couldn't be joined. Gives up if it is full. If the room still keeps the
/// player's place in its battle, returns to the battle.
Routine MatchSearch::RetryFriendJoin(RoomFailure code) {
  if (code == RoomFailure::Full) co_return GiveUp();
  if (code == RoomFailure::InactiveMember) {
    RejoinInfo::Room = friendRoomName;
    co_return Session().TryToRejoin(this, [this] {
      failure = MatchFailure::FriendAway;
      handlerAfterEnterRoomFail.Take()();
    });
  }
  co_await RetryFriendMatch();
}

Routine MatchSearch::RetryFriendMatch() {
  co_await Seconds{Constants::friendRoomJoinRetryInterval};
  ++friendRoomJoinRetryCount > roomJoinRetryMaxCount ? GiveUp() : StartSearch();
}

}  // namespace Viza
