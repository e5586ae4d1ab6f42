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
#include "texts/modes.h"

namespace Viza {

// Expects m_match to be filled in already: its owner is used for the handlers, and its mode and
// dungeon for the requests. The handlers are set before the routine starts, so that an early
// result finds them.
void MatchSearch::FindFriend(const FriendRoom& room) {
  m_role = room.create ? Role::Host : Role::Guest;
  roomJoinRetryMaxCount = room.failRetryCount;
  handlerAfterSucceedToCreateRoomForFriend.Set(m_match.owner.Get(), room.afterCreateRoomSuccess);
  handlerAfterSucceedToSyncWithFriend.Set(m_match.owner.Get(), room.afterSuccess);
  BeginSearch();
  Start(FindFriendMatch(room.create, room.id), m_routine);
}

// Takes `id` by value, because the routine continues after the caller's string may be gone.
Routine MatchSearch::FindFriendMatch(bool create, std::string id) {
  Log(Format("friend match : {0} {1}", create, id));
  co_await Disconnect();
  co_await GetFriendRoom(std::move(id));
  // GetFriendRoom clears the name and only Enter fills it, so an empty name means that no room was
  // granted.
  if (friendRoomName.empty()) co_return GiveUp();
  friendRoomJoinRetryCount = 0;
  Log("Friend match : " + friendRoomName);
  // The region is read from the room's name, so a guest connects to the region that the host's
  // room is in.
  co_await ConnectForMatch(getRegionFromRoomName(friendRoomName));
  create ? CreateRoom(friendRoomName, true) : void(RoomClient::Instance().JoinRoom(friendRoomName));
}

/// What a room is for that was refused as another game's; empty for every other reason.
static std::string NameOfGame(const std::string& reason) {
  // A reason that is the name of a GameMode, such as "Battle", gives the title of that mode. Any
  // other text is tried as a dungeon.
  const auto mode = ValueOf<GameMode>(reason);
  return mode ? std::string(Texts::GetGameModeString(*mode)) : TitleOfDungeon(reason);
}

/// With a password the room is looked up, without one it gets one.
Routine MatchSearch::GetFriendRoom(std::string id) {
  const std::string& user = *PlayFabAuthService::PlayFabId;
  const std::string mode(NameOf(m_match.gameMode)), version = Application::current->version;
  const Patience patience{.longestPause = 1};
  friendRoomName.clear();
  if (id.empty()) {
    // The host picks the first region of the session. A guest learns the region from the reply
    // instead.
    const std::string region = Session().Regions().front();
    const CreatePasswordRoomInfo::RequestParam wanted{user, mode, version, region, m_match.dungeonId};
    co_await AskRoomService("/createpasswordroom", WriteJson(wanted), patience,
                            [=, this](const WebReply& reply) { return TakeNewRoom(region, reply); });
  } else {
    const CheckPasswordRoomInfo::RequestParam wanted{user, id, mode, version, m_match.dungeonId};
    co_await AskRoomService("/checkpasswordroom", WriteJson(wanted), patience,
                            [=, this](const WebReply& reply) { return TakeFoundRoom(id, reply); });
  }
}

// Host and guest both get their room name here: the host from the new password and the chosen
// region, the guest from the password he entered and the region in the reply. These inputs must
// agree for both to reach the same room.
Heard MatchSearch::Enter(const std::string& id, const std::string& region) {
  roomIdForWithFriend = id;
  friendRoomName = GameModeHelper::GetRoomNameWF(region, Application::current->version, m_match.gameMode,
                                                 m_match.dungeonId, m_match.dungeonLevel, id);
  return Heard::Answer;
}

Heard MatchSearch::TakeNewRoom(const std::string& region, const WebReply& reply) {
  const auto made = ReadJson<CreatePasswordRoomInfo>(reply.bytes);
  if (made && made->success) return Enter(made->data.password, region);
  // An unreadable reply, or a failure without `tooMany`, counts as no answer. Only the limit on
  // rooms is a definite refusal, with a failure that the player can be told about.
  if (!made || !made->data.tooMany) return Heard::Nothing;
  failure = MatchFailure::TooManyRooms;
  return Heard::Refusal;
}

Heard MatchSearch::TakeFoundRoom(const std::string& id, const WebReply& reply) {
  const auto found = ReadJson<CheckPasswordRoomInfo>(reply.bytes);
  if (!found || !found->success) return Heard::Nothing;
  // `success` says that the request worked, and `check` that the password fits. So a wrong
  // password arrives here as a successful reply with `check` false.
  if (found->data.check) return Enter(id, found->data.region);
  Log("check password failed, reason = " + found->data.reason);
  friendsGame = NameOfGame(found->data.reason);
  // If the reason names no game, `failure` keeps its value, and the refusal isn't blamed on
  // another mode.
  if (!friendsGame.empty()) failure = MatchFailure::OtherMode;
  return Heard::Refusal;
}

/// Where two are already, nobody waits. Whose battle still goes on there comes back into it.
Routine MatchSearch::RetryFriendJoin(RoomFailure code) {
  if (code == RoomFailure::Full) co_return GiveUp();
  if (code == RoomFailure::InactiveMember) {
    // TryToRejoin isn't given a room name, so the name is stored here first.
    SavedGame::Room = friendRoomName;
    co_return Session().TryToRejoin(this, [this] {
      // Set before the handler runs, so that whoever reacts to the failed join can already see the
      // cause.
      failure = MatchFailure::FriendAway;
      handlerAfterEnterRoomFail.Take()();
    });
  }
  co_await Seconds{Constants::friendRoomJoinRetryInterval};
  // Counts before comparing. With a maximum of 2, the counts 1 and 2 join again and 3 gives up,
  // which makes three attempts with the first one. With 0, it gives up after a single pause.
  if (++friendRoomJoinRetryCount > roomJoinRetryMaxCount) co_return GiveUp();
  RoomClient::Instance().JoinRoom(friendRoomName);
}

}  // namespace Viza
