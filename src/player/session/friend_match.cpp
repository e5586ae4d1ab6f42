// How a search finds a friend's room, or holds one open for him.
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
#include "player/session/saved_game.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/constants/online.h"
#include "rules/title_data.h"
#include "texts/modes.h"

namespace Viza {

void MatchSearch::FindFriend(const FriendRoom& room) {
  m_role = room.create ? Role::Host : Role::Guest;
  roomJoinRetryMaxCount = room.failRetryCount;
  handlerAfterSucceedToCreateRoomForFriend.Set(m_match.owner.Get(), room.afterCreateRoomSuccess);
  handlerAfterSucceedToSyncWithFriend.Set(m_match.owner.Get(), room.afterSuccess);
  BeginSearch();
  Start(FindFriendMatch(room.create, room.id), m_routine);
}

Routine MatchSearch::FindFriendMatch(bool create, std::string id) {
  Log(Format("friend match : {0} {1}", create, id));
  co_await Disconnect();
  co_await GetFriendRoom(std::move(id));
  friendRoomJoinRetryCount = 0;
  Log("Friend match : " + friendRoomName);
  co_await ConnectForMatch(getRegionFromRoomName(friendRoomName));
  create ? CreateRoom(friendRoomName, true) : void(RoomClient::Instance().JoinRoom(friendRoomName));
}

/// What a room is for that was refused as another game's; empty for every other reason.
static std::string NameOfGame(const std::string& reason) {
  const auto mode = ValueOf<GameMode>(reason);
  return mode ? std::string(Texts::GetGameModeString(*mode)) : TitleOfDungeon(reason);
}

/// With a password the room is looked up, without one it gets one. Both are asked until the service answers.
Routine MatchSearch::GetFriendRoom(std::string id) {
  constexpr float kPause = 1;
  const std::string& user = *PlayFabAuthService::PlayFabId;
  const std::string mode(NameOf(m_match.gameMode)), version = Application::current->version;
  while (true) {
    const std::string region = Session().Regions().front();
    const int content = TitleData::instance().HashCode();
    const WebRequest request =
        id.empty() ? RoomServiceRequest("/createpasswordroom",
                                        WriteJson(CreatePasswordRoomInfo::RequestParam{
                                            user, mode, version, region, m_match.dungeonId, content}),
                                        Constants::sendWebRequestTimeout)
                   : RoomServiceRequest("/checkpasswordroom",
                                        WriteJson(CheckPasswordRoomInfo::RequestParam{
                                            user, id, mode, version, m_match.dungeonId, content}),
                                        Constants::sendWebRequestTimeout);
    const WebCall call = SendWebRequest(request);
    co_await call;
    const auto use = [&](const std::string& password, const std::string& where) {
      roomIdForWithFriend = password;
      friendRoomName = GameModeHelper::GetRoomNameWF(where, version, m_match.gameMode, m_match.dungeonId,
                                                     m_match.dungeonLevel, password);
    };
    if (id.empty()) {
      const auto made = ReadJson<CreatePasswordRoomInfo>(call.Reply().bytes);
      if (made && made->success) co_return use(made->data.password, region);
      if (made && made->data.tooMany) {
        failure = MatchFailure::TooManyRooms;
        co_return GiveUp();
      }
    } else if (const auto found = ReadJson<CheckPasswordRoomInfo>(call.Reply().bytes);
               found && found->success) {
      if (found->data.check) co_return use(id, found->data.region);
      Log("check password failed, reason = " + found->data.reason);
      friendsGame = NameOfGame(found->data.reason);
      if (!friendsGame.empty()) failure = MatchFailure::OtherMode;
      co_return GiveUp();
    }
    Log("The room service gave no answer to a friend match: " + call.Reply().error);
    co_await CatchUp(call.Reply().status);
    co_await Seconds{kPause};
  }
}

/// Where two are already, nobody waits. Whose battle still goes on there comes back into it.
Routine MatchSearch::RetryFriendJoin(RoomFailure code) {
  if (code == RoomFailure::Full) co_return GiveUp();
  if (code == RoomFailure::InactiveMember) {
    SavedGame::Room = friendRoomName;
    co_return Session().TryToRejoin(this, [this] {
      failure = MatchFailure::FriendAway;
      handlerAfterEnterRoomFail.Take()();
    });
  }
  co_await Seconds{Constants::friendRoomJoinRetryInterval};
  if (++friendRoomJoinRetryCount > roomJoinRetryMaxCount) co_return GiveUp();
  RoomClient::Instance().JoinRoom(friendRoomName);
}

}  // namespace Viza
