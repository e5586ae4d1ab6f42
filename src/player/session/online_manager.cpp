#include "player/session/online_manager.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/content/version_checker.h"
#include "core/kits/class_tracking.h"
#include "core/loading/progress_loading_screen.h"
#include "core/loading/transition.h"
#include "engine/clock.h"
#include "engine/device/preferences.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "player/backend/account_component.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/auth_manager.h"
#include "player/session/saved_game.h"
#include "rules/constants/online.h"

namespace Viza {

static constexpr std::string_view kApplication = "rooms";  // what the token is good for
static constexpr float kPauseForToken = 1;                 // seconds

static constexpr ClassTracking Track{"OnlineManager"};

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
  return RoomClient::Instance().IsConnected() && RoomClient::Instance().Server() == RoomServer::Lobby &&
         World::Current().GetClock().RoomMilliseconds() != 0;
}

static Routine After(float seconds, std::function<void()> action) {
  co_await Seconds{seconds};
  action();
}

// ---- The account

void OnlineManager::TakeUp() {
  const bool isConnecting = JustTryToReconnectToPhoton();
  if (std::exchange(isReset, false) || !isConnecting) InitAuth(false);
}

void OnlineManager::InitAuth(bool reconnect) {
  Track("InitAuth", {{"reconnect", reconnect}, {"loadingState", _loadingState}});
  const bool isFresh =
      _loadingState == LoadingStates::Disconnected || _loadingState == LoadingStates::Initializing;
  if (reconnect || !isFresh) return DoAfterLoggedIn(reconnect);
  AuthManager::instance().ForgetSession();
  AuthManager::instance().InitAuth();
}

void OnlineManager::DoAfterLoggedIn(bool reconnect) {
  Track("DoAfterLoggedIn", {{"reconnect", reconnect}, {"loadingState", _loadingState}});
  if (_loadingState < LoadingStates::RequestingPhotonToken) {
    RequestPhotonToken();
  } else if (_loadingState != LoadingStates::RequestingPhotonToken) {
    Connect();
  }
  if (reconnect) return AccountComponent::ReadAnew();
  PlayerData::Create();
  const auto isOver = AccountClient::Instance().EndOfSession();
  const auto onError = [this, isOver] {
    if (!isOver()) OnErrorPlayerDataReady();
  };
  if (AuthManager::instance().IsNewUser || !PlayerData::Registered()) {
    AccountComponent::Register(
        [this, isOver] {
          if (isOver()) return;
          SetPlayerDataReady();
          PlayerData::UpdatePushToken();
        },
        onError);
  } else {
    AccountComponent::ValidateAndCheck(
        [this, isOver] {
          if (!isOver()) SetPlayerDataReady();
        },
        onError);
  }
}

void OnlineManager::SetPlayerDataReady() {
  AuthManager::instance().SetPlayerDataReady(true);
  AuthManager::instance().InvokePlayerDataChanged();
}

void OnlineManager::OnErrorPlayerDataReady() {
  Log("PlayerData.Create error");
  Start(After(Constants::retryCreatingPlayerData, [this] { DoAfterLoggedIn(false); }), m_retryRoutine);
}

// ---- The connection to the rooms

void OnlineManager::RequestPhotonToken() {
  SetLoadingState(LoadingStates::RequestingPhotonToken);
  const auto isOver = AccountClient::Instance().EndOfSession();
  AccountClient::Instance().Send(
      GetPhotonAuthenticationToken{std::string(kApplication)},
      [this, isOver](const PhotonAuthenticationToken& result) {
        if (!isOver()) AuthenticateWithPhoton(result.PhotonCustomAuthenticationToken);
      },
      [this, isOver](const AccountError& error) {
        if (isOver()) return;
        Log("OnPlayFabError " + error.GenerateErrorReport());
        Start(After(kPauseForToken, [this] { RequestPhotonToken(); }), m_tokenRoutine);
      });
}

void OnlineManager::RenewPhotonToken() {
  AccountClient::Instance().Send(GetPhotonAuthenticationToken{std::string(kApplication)},
                                 [](const PhotonAuthenticationToken& result) {
                                   RoomClient::Instance().identity = {PlayFabAuthService::PlayFabId,
                                                                      result.PhotonCustomAuthenticationToken};
                                 });
}

void OnlineManager::AuthenticateWithPhoton(const std::string& token) {
  SetLoadingState(LoadingStates::PhotonTokenAcquired);
  RoomClient& client = RoomClient::Instance();
  client.identity = {PlayFabAuthService::PlayFabId, token};
  client.followMasterScene = true;
  Connect();
}

/// A game that goes on is in the region where it began.
void OnlineManager::Connect() {
  RoomClient& client = RoomClient::Instance();
  Log(Format("OnlineManager::Connect isConnected={0}", client.IsConnected()));
  if (client.IsConnected()) return;
  client.keepAliveInBackground = Constants::KeepAliveInBackground;
  currentRoomNameCache = SavedGame::Room;
  currentRegionCache = SavedGame::Region;
  const bool hasSaved = !currentRoomNameCache.empty() && !currentRegionCache.empty();
  client.fixedRegion = !CustomRegion.empty() && hasSaved ? currentRegionCache : CustomRegion;
  client.Connect();
}

void OnlineManager::OnRegionListReceived() {
  RoomClient::Instance().PingRegions(this, [this] { OnRegionPingCompleted(); });
}

void OnlineManager::OnRegionPingCompleted() {
  std::vector<RoomRegion> regions = RoomClient::Instance().Regions();
  if (regions.empty()) return;  // who looks for a match still needs one
  std::ranges::stable_sort(regions, {}, &RoomRegion::ping);
  RegionsList = std::move(regions);
  std::string code = RegionsList.front().code;
  const bool isThere =
      std::ranges::find(RegionsList, currentRegionCache, &RoomRegion::code) != RegionsList.end();
  if (!currentRoomNameCache.empty() && isThere) code = currentRegionCache;
  Log("Best region: " + RegionsList.front().code + ", connecting to " + code);
  RoomClient::Instance().ConnectToRegion(code);
}

void OnlineManager::OnConnected() {
  SetLoadingState(LoadingStates::Connected);
  noReconnect = false;
}

void OnlineManager::OnConnectedToMaster() {
  SetLoadingState(LoadingStates::ConnectedToMaster);
  CustomRegion = RoomClient::Instance().Region();
  rejoinRetryCount = 0;
  if (m_phase == Phase::Rejoining && World::Current().GetStage().SceneName() == "HomeScene")
    Start(RejoinWhenReady(), m_matchRoutine);
}

/// In a battle the way back leads through the first scene. The lobby connects by itself when it needs to: for
/// a search that goes on. Who holds a friend's room open looks after it himself.
void OnlineManager::OnDisconnected(DisconnectCause cause) {
  const std::string scene = World::Current().GetStage().SceneName();
  Log(Format("OnDisconnected({0})", cause));
  SetLoadingState(LoadingStates::Disconnected);
  if (cause == DisconnectCause::AuthenticationFailed) RenewPhotonToken();
  if (cause == DisconnectCause::Replaced) {
    isReplaced = true;
    return LoadResetScene("the account is played in another window");
  }
  const auto isOneOf = [&](std::initializer_list<std::string_view> scenes) {
    return std::ranges::find(scenes, scene) != scenes.end();
  };
  handlerAfterLeaveRoom.Take()();  // the room's answer comes no more
  if (isOneOf({"BattleScene", "CoopScene", "DungeonScene", "MirrorScene"})) {
    if (m_phase == Phase::None) return;  // he is on his way to the lobby, which connects by itself
    if (isResultStage) return LogWarning("do nothing because it's result stage");
    return LoadResetScene(Format("OnlineManager::OnDisconnected {0} {1}", cause, scene));
  }
  if (scene == "MainScene" && m_phase == Phase::Meeting && !isHost) return SearchAgain();
  if (noReconnect || isOneOf({"MainScene", "TutorialScene"})) return;
  Start(ConnectAfterDisconnected(), m_matchRoutine);
}

// ---- The player's own choice of a region

/// Matches go by the order of the regions.
void OnlineManager::ChooseRegion(const std::string& code, const std::string& reason) {
  CustomRegion = code;
  std::ranges::stable_partition(RegionsList, [&](const RoomRegion& region) { return region.code == code; });
  Start(BeginAnew(reason), m_matchRoutine);
}

Routine OnlineManager::BeginAnew(std::string reason) {
  noReconnect = true;
  co_await DisconnectForMatch();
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
  noReconnect = true;
  RoomClient::Instance().identity.reset();
  co_await DisconnectForMatch();
  Reset(reason);
}

void OnlineManager::ResetCommon() {
  isReset = true;
  m_retryRoutine.Stop();
  m_tokenRoutine.Stop();
  AuthManager::instance().ForgetSession();
  SetLoadingState(LoadingStates::Initializing);
  RevisionChecker::Reset();
  AppService::UINotification().Reset();
  // What it waits for calls nobody back any more.
  if (ProgressLoadingScreen::IsValueCreated()) ProgressLoadingScreen::instance()->ForceOff();
}

}  // namespace Viza
