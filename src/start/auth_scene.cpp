#include "start/auth_scene.h"

#include "core/objects/engine_extensions.h"
#include "core/objects/object_pools.h"
#include "core/popups/alert_popup.h"
#include "engine/device/zoned_time.h"
#include "engine/format.h"
#include "engine/log.h"
#include "player/backend/account_reader.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "player/session/online_manager.h"
#include "popups/modes/matching_popup.h"
#include "rules/time_helper.h"

namespace Viza {

REGISTER_COMPONENT(AuthScene);
REGISTER_COMPONENT(CompactLoader);

void CompactLoader::OnCreated() {
  if (!GlobalPools::instance()) Instantiate(globalPools.name);
  if (!*OnlineManager::instance)
    *OnlineManager::instance = &EngineExtensions::CreateInstance<OnlineManager>();
  AuthManager::instance();
}

void AuthScene::OnStarted() {
  AuthManager& auth = AuthManager::instance();
  OnlineManager::instance->resetScene = "AuthScene";
  auth.authService.OnLoginSuccess.Add(this, [this](const LoginResult&) { ShowPlayer(); });
  OnlineManager::instance->StartOrResumeSession();
  auth.OnPlayerDataChanged.Add(this, &AuthScene::ShowPlayer);
  AccountReader::instance()->Reload();
  auth.OnFacebookStatusChanged.Add(this, &AuthScene::ShowFacebookStatus);
  auth.OnLinkFailed.Add(this, [](Authtypes provider, const std::string& reason) {
    AlertPopup::Open(NameOf(provider), reason);
  });
  ShowFacebookStatus();
}

void AuthScene::OnDestroyed() {
  if (OnlineManager* session = OnlineManager::instance; session && !session->isReset)
    session->resetScene = "HomeScene";
  BaseScene::OnDestroyed();
}

/// Cancels the search for an opponent while the session isn't ready.
void AuthScene::OnFrame() {
  if (OnlineManager::instance->isReady()) return;
  if (dynamic_cast<MatchingPopup*>(GetCurrentPopup())) CloseCurrentPopup();
  OnlineManager::instance->CancelMatch();
}

void AuthScene::ResumeSession() {
  if (OnlineManager::instance->loadingState() > LoadingStates::PhotonTokenAcquired)
    OnlineManager::instance->InitAuth(true);
}
void AuthScene::OnPauseChanged(bool paused) {
  Log(Format("OnApplicationPause : {0}", paused));
  if (!paused) ResumeSession();
}
void AuthScene::OnFocusChanged(bool focused) {
  Log(Format("OnApplicationFocus : {0}", focused));
  if (focused && *OnlineManager::instance) ResumeSession();
}

void AuthScene::ShowPlayer() {
  playFabIdText->text = *PlayFabAuthService::PlayFabId;
  nickNameText->text = PlayerData::instance().player.nickname;
}

void AuthScene::ShowFacebookStatus() {
  const SocialSignIn& facebook = SocialSignIn::Of(SocialProvider::Facebook);
  const bool isSignedIn = facebook.IsInitialized() && facebook.IsSignedIn();
  facebookLinkOrLoginButton->SetActive(!isSignedIn);
  facebookLogoutButton->SetActive(isSignedIn);
  fbInitializedText->text = Format("FB Initialized: {0}", facebook.IsInitialized());
  std::string text = Format("FB Logged In: {0}", facebook.IsSignedIn());
  if (const int expiry = PlayFabAuthService::FacebookAccessTokenExpired(); expiry > 0)
    text += "\n" + ToIso8601({TimeHelper::FromTimestamp(expiry)});
  fbLoggedInText->text = text;
}

void AuthScene::OnLogoutFacebook() { AuthManager::instance().LogoutFacebook(); }
void AuthScene::OnLinkOrLoginFacebook() { AuthManager::instance().LoginFacebook(true); }
void AuthScene::OnLoginGoogle() { AuthManager::instance().LoginGoogle(false); }

}  // namespace Viza
