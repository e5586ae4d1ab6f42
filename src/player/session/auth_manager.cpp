#include "player/session/auth_manager.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/content/wave_info_cache.h"
#include "core/device/prefs.h"
#include "core/images/cloud_sprite_cache.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/scenes/bridge.h"
#include "core/scenes/spotlight.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "online/accounts/account_client.h"
#include "player/backend/account_reader.h"
#include "player/backend/callbacks.h"
#include "player/backend/clan_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/device_token_register.h"
#include "player/session/online_manager.h"
#include "player/session/sign_in_texts.h"
#include "rules/global_common.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "texts/failures.h"

namespace Viza {

void AuthManager::Init() {
  AccountReader::instance()->read = [this](const RequestCallback& end) { RefreshPlayerData(end); };
  AccountClient::Instance().callsReordered.Add(this,
                                               [] { AccountReader::instance()->ReloadWithClanWhenReady(); });
  AccountClient::Instance().accountLost.Add(this, [this] { RestartWithoutAccount(); });
  AccountClient::Instance().accountBanned.Add(this, &AuthManager::RestartIfBannedInLobby);
  authService.OnDisplayAuthentication.Add(this, [this](Authtypes type) {
    m_accountSearch.hasSignInMethodFailed = true;
    authService.Authenticate(type);
  });
  authService.OnOpenPopupEvent.Add(
      this, [this](const std::string& title, const std::string& text, std::function<void()> onClose) {
        OpenPopup(title, text, std::move(onClose));
      });
  authService.OnLoginSuccess.Add(this, &AuthManager::OnLoginSuccess);
  authService.OnLoginFailed.Add(this, [this](const std::string& reason, const std::string& until) {
    Track("OnLoginFailed");
    m_accountSearch.reportBan = [=, this] {
      EndSignInChange();
      OnlineManager::instance->banned = {reason, until};
    };
    m_accountSearch.IsRunning() ? TryNextSignInMethod() : std::exchange(m_accountSearch.reportBan, {})();
  });
  authService.OnAccountNotFound.Add(this, &AuthManager::TryNextSignInMethod);
  authService.isSearchingForAccount = [this] { return m_accountSearch.IsRunning(); };
  authService.OnAccountFound.Add(this, [this](Authtypes signInMethod, const std::string& playFabId) {
    m_accountSearch.AddFoundAccount(signInMethod, playFabId);
    TryNextSignInMethod();
  });
  authService.OnPlayFabError.Add(this, [this](const AccountError& error) {
    LogError(error.GenerateErrorReport());
    EndSignInChange();
    if (!authService.OnSilentLoginFailed)  // the title screen and bots set it, and handle errors themselves
      OpenPopup(std::string(Texts::requestFailed()), std::string(SignInErrorText(error.Error)), [] {});
  });
  authService.OnLinkSuccess.Add(this, &AuthManager::OnPlayFabLinkSuccess);
  authService.OnLinkFailed.Add(this, [this](Authtypes type, const std::string& reason) {
    Track("OnPlayFabLinkFailed");
    EndSignInChange();
    OnLinkFailed.Raise(type, reason);
  });
  authService.OnUnknownError.Add(this, [this](const std::string& reason) {
    Track("OnUnknownError", {{"reason", reason}});
    EndSignInChange();
    IsUnknownError = true;
    UnknownReason = reason;
  });
}

void AuthManager::SetOnSilentLoginFailed(const Referable* owner, std::function<void()> action) {
  authService.OnSilentLoginFailed.Set(owner, std::move(action));
}

void AuthManager::SetTutorialComplete() {
  Track("SetTutorialComplete");
  IsNewUser = false;
}

// ---- The sign-in

void AuthManager::InitAuth() {
  IsUnknownError = false;
  UnknownReason.clear();
  const Authtypes type = PlayFabAuthService::AuthType();
  Log("InitAuth " + std::string(NameOf(type)));
  m_accountSearch = {};
  if (m_accountSearch.TryStart()) return TryNextSignInMethod();
  type == Authtypes::None ? authService.CreateAccount() : SignInWith(type);
}

void AuthManager::SignInWith(Authtypes signInMethod) {
  if (signInMethod == Authtypes::Facebook) return LoginFacebook(false);
  if (signInMethod >= Authtypes::Google) return LoginWith(signInMethod, false);
  authService.Authenticate(signInMethod);
}

/// Tries the next sign-in method. If none is left, reports a ban, creates an account, starts a search for
/// the account, or reports that it is missing.
void AuthManager::TryNextSignInMethod() {
  if (const auto signInMethod = m_accountSearch.TakeNextMethod()) return SignInWith(*signInMethod);
  if (const auto reportBan = std::exchange(m_accountSearch.reportBan, {})) return reportBan();
  const Authtypes last = PlayFabAuthService::AuthType();
  const bool isFirst = last == Authtypes::None && !m_accountSearch.hasSignInMethodFailed;
  if (isFirst || PlayFabAuthService::HasSignedOut()) return authService.CreateAccount();
  EndSignInChange();
  if (!onAccountMissing) return authService.OnSilentLoginFailed();
  if (m_accountSearch.TryStartAfterFailedSignIn()) return TryNextSignInMethod();
  std::vector<Authtypes> others = AccountSearch::GetUsedProviders();
  std::erase(others, last);
  onAccountMissing(others.empty() ? std::nullopt : std::optional(others.front()));
}

void AuthManager::SignInOrCreateAccount() {
  PlayFabAuthService::ClearAuthType();
  authService.CreateAccount();
}

// ---- Running sign-ins and links, the start and end of the session, and messages

/// Notes that a sign-in, link or sign-out is running. Returns false if another one is already running and
/// `failIfBusy` is set.
bool AuthManager::TryBeginSignInChange(bool failIfBusy) {
  return !std::exchange(m_isChangingSignIn, true) || !failIfBusy;
}

void AuthManager::EndSignInChange() {
  m_isChangingSignIn = false;
  Run(std::exchange(m_hideSpinner, {}));
  for (const Authtypes provider : kProviders) GetStatusChangedEvent(provider)->Raise();
}

void AuthManager::ShowSpinnerWhileSigningIn() {
  if (m_isChangingSignIn && !m_hideSpinner) m_hideSpinner = ShowSpinner();
}

void AuthManager::OnLoginSuccess(const LoginResult& login) {
  PlayerData::instance();  // creates PlayerData, so that tracking events include the player
  Track("OnLoginSuccess");
  OnlineManager::instance->SetLoadingState(LoadingStates::PlayFabLoginSuccess);
  DeviceTokenRegister::RefreshDeviceToken();
  Log("Player " + login.PlayFabId + " Authenticated Successfully. Prev Id = " + cachedPlayFabId);
  AccountSearch::RememberOpenedAccount(login.PlayFabId);
  if (PlayFabAuthService::AuthType() == Authtypes::Silent) SignOutOfProviders();
  EndSignInChange();
  const std::string before = std::exchange(cachedPlayFabId, login.PlayFabId);
  if (!before.empty() && before != login.PlayFabId) {
    Track("OnLoginSuccess_Reset");
    StartRoutine(OnlineManager::instance->ResetForOtherAccount("AuthManager: account changed"),
                 m_afterLoginRoutine);
    return;
  }

  IsNewUser = login.NewlyCreated;
  if (IsNewUser)
    AppService::Tracking().Event("playfab_newlyCreated", {{"CreatedPlayfabId", login.PlayFabId}});
  if (login.EntityToken) PlayFabCommunicator::SetEntityKey(login.EntityToken->Entity);
  const CombinedInfoPayload& info =
      login.InfoResultPayload ? *login.InfoResultPayload : CombinedInfoPayload();
  PlayFabCommunicator::SetOverrideRevision(0);  // one may be set for the previous player
  PlayFabCommunicator::SetOverrideRevision(info.UserReadOnlyData.value_or(UserDataMap()));
  StartRoutine(LoadClanAndTitleData(login), m_afterLoginRoutine);
}

/// Loads the clan and the title data after a sign-in. Calls OnSilentLoginFailed if the server refuses a
/// request.
Routine AuthManager::LoadClanAndTitleData(LoginResult login) {
  auto result = RequestResult::NoReply;
  const RequestCallback storeResult = [&result](RequestResult newResult) { result = newResult; };
  co_await RunWithRetries(ClanComponent::Load, {}, storeResult);
  if (result == RequestResult::Succeeded)
    co_await RunWithRetries(PlayFabCommunicator::LoadTitleData, {}, storeResult);
  result == RequestResult::Succeeded ? OnTitleDataLoaded(login) : authService.OnSilentLoginFailed();
}

void AuthManager::ShowLoginErrorAndReset(const std::string& reason) {
  OpenPopup(std::string(Texts::requestFailed()), reason,
            [reason] { OnlineManager::instance->Reset("AuthManager: " + reason); });
}

void AuthManager::OnTitleDataLoaded(const LoginResult& login) {
  if (login.PlayFabId != cachedPlayFabId || std::exchange(isTitleDataReady, true)) return;
  if (!login.InfoResultPayload) return ShowLoginErrorAndReset("infoResultPayload not found");
  if (!login.InfoResultPayload->AccountInfo) return ShowLoginErrorAndReset("accountInfo not found");
  Track("OnLoginSuccess_LoadTitleData");
  UpdateAccountInfo(*login.InfoResultPayload->AccountInfo);
  PlayerData::SetPlayerCombinedInfo(*login.InfoResultPayload);
  OnlineManager::instance->DoAfterLoggedIn(false);
  if (TitleData::instance().dungeon().activated) WaveInfoCache::instance()->Preload();
  lobbyBridge->Set(DontLoadTitleDataKey, true);
  if (!preloadsPictures) return;
  const auto banners = TitleData::instance().season().banner.ToArray();
  std::vector<std::string_view> pictures;
  for (const std::string& banner : banners)
    if (!banner.empty() && !std::ranges::count(pictures, banner)) pictures.push_back(banner);
  pictures.insert(pictures.end(), GlobalCommon::Theme::Preloadings.begin(),
                  GlobalCommon::Theme::Preloadings.end());
  CloudSpriteCache::instance()->Preloading(pictures);
}

void AuthManager::ResetSession() {
  AccountClient::Instance().BeginSession();
  m_isChangingSignIn = false;
  m_hideSpinner = {};
  AccountReader::instance()->CancelAll();
  m_afterLoginRoutine.Stop();
  m_unlinkRoutine.Stop();  // it must not remove links of the next account
  isTitleDataReady = false;
  SetPlayerDataReady(false);
  ClanComponent::RemoveCache();
}

/// Restarts the session because the server no longer has the player's account. The next sign-in opens the
/// account that now belongs to the login, or the first scene asks the player what to do.
void AuthManager::RestartWithoutAccount() {
  ResetSession();  // at once, so that failing calls of this session don't restart it too
  // Otherwise the chat's next request would find out again that the account is lost, and restart the session
  // while the player reads the question.
  AccountClient::Instance().SignOut();
  cachedPlayFabId.clear();  // otherwise the next sign-in would restart the session again
  OnlineManager& session = **OnlineManager::instance;
  session.StartRoutine(session.ResetForOtherAccount("AuthManager: account lost"));
}

/// Restarts the session if the banned player is in the lobby, so that the next sign-in reports the ban. The
/// title screen reports it anyway, and a player in a battle may finish it.
void AuthManager::RestartIfBannedInLobby() {
  OnlineManager* session = OnlineManager::instance;
  if (session && !session->isReset && World::Current().GetStage().SceneName() == "MainScene")
    session->Reset("AuthManager: account banned");
}

void AuthManager::SetPlayerDataReady(bool ready) {
  if (std::exchange(isPlayerDataReady.Get(), ready) == ready) return;
  if (OnlineManager* session = OnlineManager::instance) session->InvokeLoadingStateChanged();
}

void AuthManager::OpenPopup(const std::string& title, const std::string& text,
                            std::function<void()> onClose) {
  Track("OpenPopup", {{"title", title}, {"text", text}});
  BaseScene* scene = Spotlight::sceneCommand();
  if (!scene) return onClose();  // the message can't be displayed
  scene->OpenPopup<AlertPopup>([&](AlertPopup& popup) {
    popup.SetOrder(scene->CanvasSortingOrder() + 10);
    popup.SetTitle(title);
    popup.SetText(text);
    popup.onClose.Add(this, std::move(onClose));
  });
}

// ---- The player's data

void AuthManager::InvokePlayerDataChanged() { PlayerData::instance().InvokePlayerDataChanged(); }

void AuthManager::RefreshPlayerData(RequestCallback onEnd) {
  if (!AccountClient::Instance().IsSignedIn()) return Run(onEnd, RequestResult::NoReply);
  Track("RefreshPlayerData");
  const auto isSessionOver = AccountClient::Instance().MakeSessionEndCheck();
  AccountClient::Instance().Send(
      GetPlayerCombinedInfo{InfoRequestParams},
      [this, onEnd, isSessionOver,
       player = *PlayFabAuthService::PlayFabId](GetPlayerCombinedInfoResult result) {
        if (player != *PlayFabAuthService::PlayFabId || isSessionOver())
          // The session has ended, or another player has signed in. The new session reads the account itself.
          return Run(onEnd, RequestResult::NoReply);
        UpdateAccountInfo(result.InfoResultPayload.AccountInfo.value_or(UserAccountInfo()));
        PlayerData::SetPlayerCombinedInfo(std::move(result.InfoResultPayload));
        if (!PlayerData::instance().Refresh()) return Run(onEnd, RequestResult::NoReply);
        InvokePlayerDataChanged();
        Run(onEnd, RequestResult::Succeeded);
        PlayerDataManager::instance().RefreshLobby();
        CachePlayerPref();
      },
      [onEnd, isSessionOver](const AccountError& error) {
        Log(error.GenerateErrorReport());
        const RequestResult result = isSessionOver() ? RequestResult::NoReply : RequestResultOf(error.Error);
        Run(onEnd, result);
        // Restarts the session if the server has refused the request, for example because the player is
        // banned. If the account is missing, RestartWithoutAccount does it.
        const bool restarts =
            result == RequestResult::Refused && error.Error != AccountErrorCode::AccountNotFound;
        if (OnlineManager* session = OnlineManager::instance; session && restarts)
          session->Reset("AuthManager: " + error.GenerateErrorReport());
      });
}

void AuthManager::RefreshPlayerDataWithTitleData(std::function<void()> onRefresh) {
  if (!AccountClient::Instance().IsSignedIn()) return Run(onRefresh);
  const auto track = [](const char* flow) { Track("RefreshPlayerDataWithTitleData", {{"flow", flow}}); };
  track("START");
  const auto isWanted = [isSessionOver = AccountClient::Instance().MakeSessionEndCheck()] {
    return !isSessionOver();
  };
  // Each call has its own routine: the lobby and the start of a new day may call this at the same time.
  StartRoutine(RunWithRetries(PlayFabCommunicator::LoadTitleData, {.isStillNeeded = isWanted},
                              [onRefresh = std::move(onRefresh)](RequestResult result) {
                                if (result != RequestResult::NoReply)
                                  AccountReader::instance()->Reload(onRefresh);
                              }));
  WaveInfoCache::instance()->UpdateHashcodes();
  ClanComponent::Load([track, hadClan = ClanComponent::Joined()](RequestResult result) {
    if (hadClan && !ClanComponent::Joined())
      for (const char* flow : {"ClanLoad-CACHE-REMOVED-START", "ClanLoad-CACHE-REMOVED-END"}) track(flow);
    track(result == RequestResult::Succeeded ? "ClanLoad-SUCCESS" : "ClanLoad-FAILED");
  });
  track("END");
}

/// Stores the player's name, ids and main counters in the preferences. Leaves out a custom id, because anyone
/// who knows it can sign in to the account.
void AuthManager::CachePlayerPref() const {
  Track("CachePlayerPref");
  const PlayerData& data = PlayerData::instance();
  const std::string id = ServiceIdWithPlatform();
  Prefs::CachedPlayer::Cache(PlayFabAuthService::PlayFabId.Get(),
                             id == userAccountInfo.CustomIdInfo.CustomId ? "" : id, data.player.nickname,
                             TrophyRule::GetTier(data.BattleTrophy()), data.BattleTrophy(), data.Coins(),
                             data.Diamonds());
  Preferences::Save();
  Track("CachePlayerPrefEnd");
}

}  // namespace Viza
