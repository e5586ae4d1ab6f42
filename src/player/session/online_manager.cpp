#include "player/session/online_manager.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/content/version_checker.h"
#include "core/loading/progress_loading_screen.h"
#include "core/loading/transition.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "player/backend/account_reader.h"
#include "player/backend/room_service_request.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/account_component.h"
#include "player/session/auth_manager.h"
#include "player/session/current_game.h"
#include "player/session/match_search.h"
#include "player/session/rejoin_info.h"
#include "rules/constants/online.h"

namespace Viza {

void OnlineManager::OnCreated() {
  if (*instance && *instance != this) return Destroy(&Object());
  *instance = this;
  Object().KeepAcrossScenes();
}

void OnlineManager::SetLoadingState(LoadingStates state) {
  if (std::exchange(_loadingState, state) != state) InvokeLoadingStateChanged();
}

bool OnlineManager::isReady() const { return RoomClient::Instance().IsConnected() && isPlayerDataReady; }

bool OnlineManager::isPhotonReady() const {
  return RoomClient::Instance().IsConnected() &&
         RoomClient::Instance().ReachedServer() == RoomServer::Lobby &&
         World::Current().GetClock().RoomMilliseconds() != 0;
}

// ---- The account

void OnlineManager::StartOrResumeSession() {
  const bool isConnecting = JustTryToReconnectToPhoton();
  if (!isReset && isConnecting) return;
  // Connecting to the rooms may have changed the state since the reset. It is set back, so that InitAuth
  // signs the player in.
  if (std::exchange(isReset, false)) SetLoadingState(LoadingStates::Initializing);
  InitAuth(false);
}

void OnlineManager::InitAuth(bool reconnect) {
  Track("InitAuth", {{"reconnect", reconnect}, {"loadingState", _loadingState}});
  const bool isFresh =
      _loadingState == LoadingStates::Disconnected || _loadingState == LoadingStates::Initializing;
  if (reconnect || !isFresh) return DoAfterLoggedIn(reconnect);
  ResetSession();
  AuthManager::instance().InitAuth();
}

void OnlineManager::DoAfterLoggedIn(bool reconnect) {
  Track("DoAfterLoggedIn", {{"reconnect", reconnect}, {"loadingState", _loadingState}});
  if (_loadingState < LoadingStates::RequestingPhotonToken) {
    RequestPhotonToken();
  } else if (_loadingState != LoadingStates::RequestingPhotonToken) {
    Connect();
  }
  if (reconnect) return AccountReader::instance()->Reload();
  StartRoutine(
      RunWithRetries(RegisterOrValidateAccount, {.firstDelaySeconds = Constants::retryCreatingPlayerData},
                     [](RequestResult result) {
                       AuthManager& auth = AuthManager::instance();
                       if (result != RequestResult::Succeeded) return auth.authService.OnSilentLoginFailed();
                       auth.SetPlayerDataReady(true);
                       auth.InvokePlayerDataChanged();
                     }),
      m_registrationRoutine);
}

void OnlineManager::RegisterOrValidateAccount(const RequestCallback& end) {
  PlayerData::Create();
  if (!AuthManager::instance().IsNewUser && PlayerData::Registered())
    return AccountComponent::ValidateAndCheck(end);
  AccountComponent::Register([end](RequestResult result) {
    end(result);
    if (result == RequestResult::Succeeded) PlayerData::UpdatePushToken();
  });
}

void OnlineManager::ResetSession() {
  m_registrationRoutine.Stop();
  m_tokenRoutine.Stop();
  AuthManager::instance().ResetSession();
}

// ---- The connection to the rooms

void OnlineManager::RequestPhotonToken() {
  SetLoadingState(LoadingStates::RequestingPhotonToken);
  StartRoutine(RunWithRetries(RenewRoomIdentity, {},
                              [this](RequestResult result) {
                                // No message here: if the server refuses the account, the request for the
                                // player's records fails too.
                                if (result != RequestResult::Succeeded) return;
                                SetLoadingState(LoadingStates::PhotonTokenAcquired);
                                RoomClient::Instance().followMasterScene = true;
                                Connect();
                              }),
               m_tokenRoutine);
}

/// Connects to the rooms. A running game can only be continued in the region where it began. A player in a
/// local room needs no connection until they leave the room.
void OnlineManager::Connect() {
  RoomClient& client = RoomClient::Instance();
  Log(Format("OnlineManager::Connect isConnected={0}", client.IsConnected()));
  if (client.IsConnected() || (client.IsOffline() && client.IsInRoom())) return;
  client.backgroundKeepAliveSeconds = Constants::KeepAliveInBackground;
  currentRoomNameCache = RejoinInfo::Room;
  currentRegionCache = RejoinInfo::Region;
  const bool hasSavedRoom = !currentRoomNameCache.empty() && !currentRegionCache.empty();
  client.fixedRegion = !CustomRegion.empty() && hasSavedRoom ? currentRegionCache : CustomRegion;
  client.Connect();
}

Routine OnlineManager::Disconnect() {
  RoomClient::Instance().Disconnect();
  co_await Until{[] { return RoomClient::Instance().IsDisconnected(); }};
}

bool OnlineManager::JustTryToReconnectToPhoton() {
  if (!RoomClient::Instance().identity) return false;
  Connect();
  return true;
}

Routine OnlineManager::ConnectAfterDisconnected() {
  // In seconds. The long pause follows a failed attempt to connect, or a ban.
  constexpr float kPauseSeconds = 0.2f, kLongPauseSeconds = 2;
  co_await Seconds{RoomClient::Instance().GetConnectError() || banned ? kLongPauseSeconds : kPauseSeconds};
  Connect();
}

void OnlineManager::OnRegionListReceived() {
  RoomClient::Instance().PingRegions(this, [this] { OnRegionPingCompleted(); });
}

void OnlineManager::OnRegionPingCompleted() {
  std::vector<RoomRegion> regions = RoomClient::Instance().Regions();
  if (regions.empty()) return;  // keep the previous list, because searches need one
  std::ranges::stable_sort(regions, {}, &RoomRegion::ping);
  RegionsList = std::move(regions);
  std::string code = RegionsList.front().code;
  const bool isSavedRegionAvailable =
      std::ranges::find(RegionsList, currentRegionCache, &RoomRegion::code) != RegionsList.end();
  if (!currentRoomNameCache.empty() && isSavedRegionAvailable) code = currentRegionCache;
  Log("Best region: " + RegionsList.front().code + ", connecting to " + code);
  RoomClient::Instance().ConnectToRegion(code);
}

void OnlineManager::OnConnected() { SetLoadingState(LoadingStates::Connected); }

void OnlineManager::OnConnectedToMaster() {
  SetLoadingState(LoadingStates::ConnectedToMaster);
  CustomRegion = RoomClient::Instance().Region();
  rejoinRetryCount = 0;
  if (m_battlePresence == BattlePresence::Rejoining && World::Current().GetStage().SceneName() == "HomeScene")
    StartRoutine(RejoinWhenReady(), m_matchRoutine);
}

/// If the player is in an undecided battle, restarts the session. The first scene then returns to the battle.
void OnlineManager::OnDisconnected(DisconnectCause cause) {
  const std::string scene = World::Current().GetStage().SceneName();
  Log(Format("OnDisconnected({0})", cause));
  SetLoadingState(LoadingStates::Disconnected);
  if (cause == DisconnectCause::AuthenticationFailed) RenewRoomIdentity();
  if (cause == DisconnectCause::Replaced) {
    isAccountUsedElsewhere = true;
    return LoadResetScene("the account is being used in another window");
  }
  const auto isSceneOneOf = [&](std::initializer_list<std::string_view> scenes) {
    return std::ranges::find(scenes, scene) != scenes.end();
  };
  handlerAfterLeaveRoom.Take()();  // the room service can't reply any more
  const bool isInBattle = isSceneOneOf({"BattleScene", "CoopScene", "DungeonScene", "MirrorScene"});
  if (isInBattle) {
    if (m_battlePresence == BattlePresence::None && !IsJoining())
      return;  // the player is returning to the lobby, which connects by itself
    if (isBattleDecided) return LogWarning("do nothing because it's result stage");
  }
  // On the title screen, OnConnectedToMaster continues the return to the battle.
  const bool hasBattleToReturnTo = m_battlePresence == BattlePresence::InBattle ||
                                   (m_battlePresence == BattlePresence::Rejoining && scene != "HomeScene");
  if (isInBattle || hasBattleToReturnTo)
    return LoadResetScene(Format("OnlineManager::OnDisconnected {0} {1}", cause, scene));
  if (scene == "MainScene" && IsJoining()) return search->OnDisconnected();
  if (cause == DisconnectCause::ByClient || scene == "TutorialScene") return;
  // Without a connection, the client isn't informed if the account is played in another window. That may
  // change the account, so it is read again.
  if (scene == "MainScene") return AccountReader::instance()->Reload();
  StartRoutine(ConnectAfterDisconnected(), m_matchRoutine);
}

// ---- Searches for a battle

bool OnlineManager::IsJoining() const { return search && search->IsRunning(); }
bool OnlineManager::HasSearchLostConnection() const { return search && search->HasLostConnection(); }

/// Replaces the previous search with one for this match. If the player's deck or name isn't valid for a game,
/// returns false and keeps the previous search.
bool OnlineManager::MatchCommon(const Match& match) {
  // Prevents MatchProblemText from reporting the failure of the previous search.
  if (search) search->failure = {};
  MatchSearch& next = Object().Add<MatchSearch>();
  if (!next.Prepare(match)) {
    Destroy(&next);
    return false;
  }
  EndSearch();
  Destroy(search.Get());
  search = &next;
  m_matchRoutine.Stop();
  m_battlePresence = BattlePresence::None;
  currentGameMode = match.gameMode;
  currentDungeonId = match.dungeonId;
  currentDungeonLevel = match.dungeonLevel;
  return true;
}

bool OnlineManager::QuickMatch(const Match& match) {
  const bool canPlay = MatchCommon(match);
  if (canPlay) search->StartQuickMatch();
  return canPlay;
}

bool OnlineManager::FriendMatch(const Match& match, const FriendRoom& room) {
  const bool canPlay = MatchCommon(match);
  if (canPlay) search->StartFriendMatch(room);
  return canPlay;
}

void OnlineManager::EndSearch() {
  if (search) search->End();
}

void OnlineManager::CancelMatch(const Referable* owner, std::function<void()> afterLeave) {
  if (!IsJoining() || RoomClient::Instance().IsLoadingScene()) return;
  search->Cancel();
  Leave(owner, std::move(afterLeave), false);
}

void OnlineManager::OnCreateRoomFailed(RoomFailure, const std::string&) {
  if (IsJoining()) search->OnCreateRoomFailed();
}

void OnlineManager::OnJoinRoomFailed(RoomFailure code, const std::string& message) {
  Log(Format("join fail : error code = [{0}] {1}", static_cast<int>(code), message));
  if (m_battlePresence == BattlePresence::Rejoining) return OnRejoinFailed(code);
  if (IsJoining()) search->OnJoinRoomFailed(code);
}

void OnlineManager::OnJoinedRoom() {
  RoomClient& client = RoomClient::Instance();
  if (client.IsOffline()) return;
  m_lastRoomName = client.CurrentRoom()->Name();
  if (m_battlePresence == BattlePresence::Rejoining) return OnRejoined();
  IsJoining() ? search->OnJoinedRoom() : void(client.LeaveRoom());  // the search was cancelled meanwhile
}

// ---- Regions

/// Makes this the preferred region, by putting it first in the list. Then restarts the session.
void OnlineManager::ChooseRegionAndRestart(const std::string& code, const std::string& reason) {
  CustomRegion = code;
  std::ranges::stable_partition(RegionsList, [&](const RoomRegion& region) { return region.code == code; });
  StartRoutine(RestartSession(reason), m_matchRoutine);
}

Routine OnlineManager::RestartSession(std::string reason) {
  EndSearch();
  co_await Disconnect();
  LoadResetScene(reason);
}

std::vector<std::string> OnlineManager::Regions() const {
  std::vector<std::string> codes;
  for (const RoomRegion& region : RegionsList) codes.push_back(region.code);
  return codes;
}

std::string OnlineManager::ConnectedRegion() {
  const std::string& region = RoomClient::Instance().Region();
  return region.substr(0, region.find('/'));
}

// ---- The end of the session

void OnlineManager::Reset(const std::string& reason) {
  Track("Reset", {{"reason", reason}});
  banned.reset();
  PlayerCache::instance().Reset();
  PlayerData::instance().Reset();
  PlayerDataManager::instance().Reset();
  ResetCommon();
  Transition::LoadLevel(resetScene, 0.25f, kBlack);
}

void OnlineManager::LoadResetScene(const std::string& reason) {
  Track("LoadResetScene", {{"reason", reason}});
  ResetCommon();
  World::Current().GetStage().LoadScene(resetScene);
}

Routine OnlineManager::ResetForOtherAccount(std::string reason) {
  EndSearch();
  RoomClient::Instance().identity.reset();
  co_await Disconnect();
  Reset(reason);
}

/// Stops the search, the sign-in and the reconnection, before the scene changes. If the player is in a battle
/// or returning to one, also closes the connection, so that no reply for the old scene arrives. The player
/// keeps their place in the battle, and the next title screen returns to it.
void OnlineManager::ResetCommon() {
  isReset = true;
  RoomClient& client = RoomClient::Instance();
  if (IsJoining()) client.LeaveRoom();  // the player isn't waiting for a battle any more
  EndSearch();
  if (std::exchange(m_battlePresence, BattlePresence::None) != BattlePresence::None || client.IsOffline())
    client.Disconnect();
  m_matchRoutine.Stop();
  ResetSession();
  SetLoadingState(LoadingStates::Initializing);
  RevisionChecker::Reset();
  AppService::UINotification().Reset();
  // The loading screen waits for callbacks that won't be called any more.
  if (ProgressLoadingScreen::IsValueCreated()) ProgressLoadingScreen::instance()->ForceOff();
}

}  // namespace Viza
