// How the session finds back into a room that is still there, and holds or gives up what it has there.
#include <algorithm>

#include "core/app_service.h"
#include "core/kits/tracking_manager.h"
#include "core/scenes/bridge.h"
#include "engine/device/application.h"
#include "engine/device/preferences.h"
#include "engine/format.h"
#include "engine/json.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"
#include "player/backend/room_service_request.h"
#include "player/player_data.h"
#include "player/session/online_manager.h"
#include "player/session/saved_game.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/constants/online.h"
#include "rules/for_debug.h"

namespace Viza {

static constexpr float kPause = 0.2f;

void SavedGame::Write() {
  const RoomClient& client = RoomClient::Instance();
  Room = client.CurrentRoom()->Name();
  Region = client.Region();
  GamesBefore = PlayerData::instance().GamePlayed();
  WasClosed = 0;
  Preferences::Save();
}

void SavedGame::TellLoss(const std::string& room) {
  const PlayerData& data = PlayerData::instance();
  const auto game = std::ranges::find(data.histories, room, &PlayerData_History::gameId);
  if (game == data.histories.end() || game->Outcome() != BattleOutcome::Lost ||
      GameModeHelper::IsCoopLike(game->gameMode))
    return;
  lobbyBridge->Set(BattleLeftKey, game->trophyDiff);
}

void OnlineManager::TryToRejoin(const Referable* owner, std::function<void()> afterRejoinFail) {
  handlerAfterRejoinFail.Set(owner, std::move(afterRejoinFail));
  RejoinSavedRoom();
}

void OnlineManager::RejoinSavedRoom() {
  currentRoomNameInfo.reset();
  const std::string room = SavedGame::Room;
  if (room.empty()) return DoAfterRejoinFail();
  m_phase = Phase::Rejoining;
  ++rejoinRetryCount;
  const RoomName name = RoomName::Read(room);
  currentGameMode = name.mode;
  currentDungeonId = name.dungeon.id;
  currentDungeonLevel = name.dungeon.level;
  BattleComes.Raise(currentGameMode);
  if (!RoomClient::Instance().RejoinRoom(room)) DoAfterRejoinFail();
}

/// Another member's scene is followed; alone, this client leads.
void OnlineManager::OnRejoined() {
  m_phase = Phase::Begun;
  rejoinRetryCount = 0;
  isResultStage = false;
  Log("OnRejoinedRoom : automatically synced");
  AppService::Tracking().Event("OnRejoinSuccess");
  Start(ReturnToBattle(), m_matchRoutine);
}

/// A battle that cannot be shown is given up, or each start of the program would lead to it again.
Routine OnlineManager::ReturnToBattle() {
  const std::string before = World::Current().GetStage().SceneName();
  LoadLevel();
  const RoomClient& client = RoomClient::Instance();
  while (client.IsInRoom() && client.SceneProgress() < 1) co_await NextFrame{};
  if (!client.IsInRoom() || World::Current().GetStage().SceneName() != before) co_return;
  Leave(
      this, [this] { DoAfterRejoinFail(); }, false);
}

void OnlineManager::OnRejoinFailed(RoomFailure code) {
  constexpr RoomFailure kFinal[] = {RoomFailure::Full, RoomFailure::Closed, RoomFailure::Missing,
                                    RoomFailure::UnknownRejoiner, RoomFailure::Excluded};
  if (std::ranges::count(kFinal, code) > 0 || rejoinRetryCount > Constants::maxRejoinRetryCount)
    return DoAfterRejoinFail();
  if (code == RoomFailure::StillActive) rejoinRetryCount = 0;  // the old connection will end
  Start(TryAgainToRejoin(), m_matchRoutine);
}

Routine OnlineManager::TryAgainToRejoin() {
  co_await Seconds{kPause};
  Log(Format("Try to rejoin again ({0})", rejoinRetryCount));
  RejoinSavedRoom();
}

void OnlineManager::DoAfterRejoinFail() {
  SavedGame::Room = "";
  m_phase = Phase::None;
  rejoinRetryCount = 0;
  handlerAfterRejoinFail.Take()();
}

/// After the connection was lost on the way back.
Routine OnlineManager::RejoinWhenReady() {
  const auto isWanted = [this] {
    return m_phase == Phase::Rejoining && World::Current().GetStage().SceneName() == "HomeScene";
  };
  while (isWanted() && !isFullyReady()) co_await Seconds{kPause};
  if (isWanted()) RejoinSavedRoom();
}

// ---- The connection

Routine OnlineManager::ConnectAfterDisconnected() {
  constexpr float kLongPause = 2;  // for services that send this game away at once
  co_await Seconds{RoomClient::Instance().Obstacle() ? kLongPause : kPause};
  if (!RoomClient::Instance().IsOffline()) Connect();  // else a scene has begun that needs nobody
}

bool OnlineManager::JustTryToReconnectToPhoton() {
  if (!RoomClient::Instance().identity) return false;
  Connect();
  return true;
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
  const Viza::RequestBotRejoin::RequestParam request{RoomClient::Instance().Region(),
                                                     Application::current->version, room->Name()};
  SendAndForget(RoomServiceRequest("/requestrejoin", WriteJson(request), Constants::sendWebRequestTimeout),
                [](const WebReply& reply) {
                  if (reply.IsError()) Log("The bot could not be called: " + reply.error);
                });
}

}  // namespace Viza
