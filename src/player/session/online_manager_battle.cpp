// How the player enters and leaves a battle, and returns to it.
#include <algorithm>

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "engine/device/application.h"
#include "engine/format.h"
#include "engine/json.h"
#include "engine/stage.h"
#include "engine/string_utils.h"
#include "online/rooms/match_requests.h"
#include "online/rooms/room_client.h"
#include "player/backend/room_service_request.h"
#include "player/session/current_game.h"
#include "player/session/online_manager.h"
#include "player/session/rejoin_info.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/constants/board.h"
#include "rules/constants/online.h"
#include "rules/for_debug.h"
#include "rules/time_helper.h"

namespace Viza {

static constexpr float kRejoinIntervalSeconds = 0.2f;

// Takes the scene from currentGameMode, so that must already be set. On a return to a battle,
// RejoinSavedRoom sets it from the room's name.
void OnlineManager::LoadLevel() {
  isBattleDecided = false;
  RoomClient::Instance().LoadScene(GameModeHelper::GetBattleScene(currentGameMode));
}

void OnlineManager::OnBattleOpened(int searchStartedAt) {
  m_battlePresence = BattlePresence::InBattle;
  m_searchStartedAt = searchStartedAt;
}

bool OnlineManager::IsWithFriend() const { return GameModeHelper::IsWithFriend(m_lastRoomName); }

RoomMember* OnlineManager::GetOpponentPlayer() {
  const Room* room = RoomClient::Instance().CurrentRoom();
  // Only a full room surely has another member to return. A member who has lost the connection can
  // still be in the list, so IsInactive() is checked as well.
  if (!room || room->Members().size() != Constants::maxPlayerCount) return nullptr;
  RoomMember* other = room->LocalMember()->NextMember();
  return other->IsInactive() ? nullptr : other;
}

// ---- Leaving, and analytics events

void OnlineManager::Leave(const Referable* owner, std::function<void()> afterLeave, bool eventLogging) {
  // This must come before the reset of m_searchStartedAt below, from which the event's duration is
  // calculated.
  if (eventLogging) GamePlayEventLogging(false);
  // Without this, the next TryToRejoin would return to the room that the player has just left.
  RejoinInfo::Room = "";
  if (m_battlePresence == BattlePresence::InBattle) m_battlePresence = BattlePresence::None;
  // If LeaveRoom() returns true, OnLeftRoom calls the handler later. Otherwise there is nothing to
  // wait for, so afterLeave runs at once.
  if (RoomClient::Instance().LeaveRoom()) {
    handlerAfterLeaveRoom.Set(owner, std::move(afterLeave));
  } else if (afterLeave) {
    afterLeave();
  }
  m_searchStartedAt = 0;
}

void OnlineManager::OnLeftRoom() { handlerAfterLeaveRoom.Take()(); }

void OnlineManager::GamePlayEventLogging(bool start) const {
  const char* what = start ? "start" : "complete";
  EventParameters parameters;
  // The time runs from the start of the search in both events. With a search begun at 1000 and a
  // battle that ends at 1300, the "complete" event reports 300. If the start is unknown (0), no
  // time is sent, instead of a huge number.
  if (m_searchStartedAt != 0) parameters = {{"time", TimeHelper::NowTimestamp() - m_searchStartedAt}};
  AppService::Tracking().Event(ToLower(NameOf(*currentGameMode)) + "_" + what, parameters);
  if (currentGameMode == GameMode::Dungeon)
    AppService::Tracking().Event(
        Format("dungeon_{0}_{1}_{2}", *currentDungeonId, *currentDungeonLevel, what));
}

// ---- Returning

void OnlineManager::TryToRejoin(const Referable* owner, std::function<void()> afterRejoinFail) {
  // Set before either path starts, because both can end in DoAfterRejoinFail, which takes this
  // handler.
  handlerAfterRejoinFail.Set(owner, std::move(afterRejoinFail));
  if (!std::string(RejoinInfo::Room).empty()) return RejoinSavedRoom();
  m_battlePresence = BattlePresence::Rejoining;
  StartRoutine(FindAndRejoinBattle(), m_matchRoutine);
}

/// Asks the server for a battle to which the player can return, and returns to it. The battle may have begun
/// on another device.
Routine OnlineManager::FindAndRejoinBattle() {
  const GetRejoinRoom::RequestParam request{ConnectedRegion(), Application::current->version};
  co_await CallRoomService("/getrejoinroom", WriteJson(request), {.timeoutSeconds = 2},
                           [](const WebReply& reply) {
                             const auto rejoinReply = ReadJson<GetRejoinRoom>(reply.body);
                             if (reply.IsError() || !rejoinReply) return RequestResult::NoReply;
                             // Without a battle or a usable reply, the saved name stays empty, and
                             // RejoinSavedRoom then reports the failure.
                             if (rejoinReply->success) RejoinInfo::Room = rejoinReply->data.roomName;
                             return RequestResult::Succeeded;
                           });
  RejoinSavedRoom();
}

void OnlineManager::RejoinSavedRoom() {
  EndSearch();
  const std::string room = RejoinInfo::Room;
  if (room.empty()) return DoAfterRejoinFail();
  m_battlePresence = BattlePresence::Rejoining;
  // Counts this attempt for the limit in OnRejoinFailed. OnRejoined and DoAfterRejoinFail set it
  // back to 0.
  ++rejoinRetryCount;
  // The room's name contains the mode and the dungeon, so the loading screen can be prepared
  // before the room is entered. ReturnToBattle reads the dungeon's level afterwards.
  const RoomName name = RoomName::Parse(room);
  currentGameMode = name.mode;
  currentDungeonId = name.dungeon.id;
  BattleLoading.Raise(currentGameMode);
  if (!RoomClient::Instance().RejoinRoom(room)) DoAfterRejoinFail();
}

void OnlineManager::OnRejoined() {
  m_battlePresence = BattlePresence::InBattle;
  rejoinRetryCount = 0;
  Log("OnRejoinedRoom : automatically synced");
  AppService::Tracking().Event("OnRejoinSuccess");
  StartRoutine(ReturnToBattle(), m_matchRoutine);
}

/// Returns to the scene of the battle. If it can't be loaded, leaves the battle, because otherwise the next
/// start of the program would try again.
Routine OnlineManager::ReturnToBattle() {
  // The name of the scene is the test for success: if it is still the same after the loading, the
  // battle didn't open.
  const std::string before = World::Current().GetStage().SceneName();
  const RoomClient& client = RoomClient::Instance();
  currentDungeonLevel = RoomName::Parse(client.CurrentRoom()->Name()).dungeon.level;
  LoadLevel();
  while (client.IsInRoom() && client.SceneLoadProgress() < 1) co_await NextFrame{};
  if (!client.IsInRoom() || World::Current().GetStage().SceneName() != before) co_return;
  Leave(this, [this] { DoAfterRejoinFail(); }, false);
}

void OnlineManager::OnRejoinFailed(RoomFailure code) {
  constexpr RoomFailure kFinalFailures[] = {RoomFailure::Full, RoomFailure::Closed, RoomFailure::Missing,
                                            RoomFailure::UnknownRejoiner, RoomFailure::Excluded};
  // The count includes the attempt that just failed. With a limit of 3, the first three failures
  // lead to a new attempt and the fourth gives up. StillActive sets the count back to 0, so it
  // doesn't use up the limit.
  if (std::ranges::count(kFinalFailures, code) > 0 || rejoinRetryCount > Constants::maxRejoinRetryCount)
    return DoAfterRejoinFail();
  // Keeps trying until the server notices that the old connection has ended.
  if (code == RoomFailure::StillActive) rejoinRetryCount = 0;
  StartRoutine(RetryRejoin(), m_matchRoutine);
}

Routine OnlineManager::RetryRejoin() {
  co_await Seconds{kRejoinIntervalSeconds};
  Log(Format("Try to rejoin again ({0})", rejoinRetryCount));
  RejoinSavedRoom();
}

void OnlineManager::DoAfterRejoinFail() {
  RejoinInfo::Room = "";
  m_battlePresence = BattlePresence::None;
  rejoinRetryCount = 0;
  // Called last, after the state is reset, so the handler can begin a new search or rejoin without
  // this function undoing it.
  handlerAfterRejoinFail.Take()();
}

/// Continues the return to the battle, after the connection was lost and established again.
Routine OnlineManager::RejoinWhenReady() {
  // Checked again after each wait, because the player can open another scene or start something
  // else meanwhile.
  const auto isWanted = [this] {
    return m_battlePresence == BattlePresence::Rejoining &&
           World::Current().GetStage().SceneName() == "HomeScene";
  };
  while (isWanted() && !isFullyReady()) co_await Seconds{kRejoinIntervalSeconds};
  if (!isWanted()) co_return;
  if (!std::string(RejoinInfo::Room).empty()) co_return RejoinSavedRoom();
  co_await FindAndRejoinBattle();
}

// ---- The opponent

void OnlineManager::DisconnectIfNeeded() {
  RoomClient& client = RoomClient::Instance();
  if (!client.IsMaster() || ForDebug::devSingleMode || client.backgroundKeepAliveSeconds <= 0) return;
  const RoomMember* other = GetOpponentPlayer();
  if (!other) return;
  // The role goes to the member who is still connected, because an absent master couldn't load
  // scenes for the room. SendAllNow() then sends the change before the application stops running.
  client.CurrentRoom()->SetMaster(*other);
  client.SendAllNow();
}

void OnlineManager::RequestBotRejoin() {
  const Room* room = RoomClient::Instance().CurrentRoom();
  if (!room) return;
  // The Viza:: is necessary: inside this method, the bare name means the method itself and not the
  // request type.
  const Viza::RequestBotRejoin::RequestParam request{RoomClient::Instance().Region(),
                                                     Application::current->version, room->Name()};
  SendDetachedRequest(
      MakeRoomServiceRequest("/requestrejoin", WriteJson(request), Constants::sendWebRequestTimeout),
      [](const WebReply& reply) {
        if (reply.IsError()) Log("Requesting the bot again failed: " + reply.error);
      });
}

}  // namespace Viza
