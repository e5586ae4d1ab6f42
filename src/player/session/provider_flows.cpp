// Signing in with accounts that the player has elsewhere, and linking them.
#include "core/kits/class_tracking.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "engine/log.h"
#include "online/kits/analytics.h"
#include "player/session/auth_manager.h"

namespace Viza {

static constexpr ClassTracking Track{"AuthManager"};

static SocialSignIn& Facebook() { return SocialSignIn::Of(SocialProvider::Facebook); }
static SocialSignIn& Google() { return SocialSignIn::Of(SocialProvider::Google); }

// ---- Facebook

void AuthManager::LoginFacebook(bool linking) {
  Log("Initializing Facebook...");
  Track("LoginFacebook");
  isLinking = linking;
  if (!Facebook().IsInitialized()) return Facebook().Initialize([this] { OnFacebookInitialized(); });
  SocialEvents::Instance().Log("Login", {});
  if (!Facebook().IsSignedIn()) return RequestLoginFacebook();
  StoreFacebookToken();
  PlayFabLinkOrLoginWithFacebook();
}

void AuthManager::OnFacebookInitialized() {
  Track("OnFacebookInitialized");
  OnFacebookStatusChanged.Raise();
  if (Facebook().IsInitialized()) {
    SocialEvents::Instance().ActivateApplication();
    return RequestLoginFacebook();
  }
  LogWarning("Failed to Initialize the Facebook SDK");
  authService.InvokeLinkFailed(Authtypes::Facebook, "This provider is not available");
  if (!isLinking) authService.OnDisplayAuthentication.Raise(Authtypes::Silent);
}

void AuthManager::RequestLoginFacebook() {
  Track("RequestLoginFacebook");
  if (Facebook().IsSignedIn() && PlayFabAuthService::IsValidFacebookToken()) {
    authService.ReuseFacebookAccessToken = true;
    authService.AuthTicket = PlayFabAuthService::FacebookAccessToken();
    return PlayFabLinkOrLoginWithFacebook();
  }
  Facebook().SignIn([this](const std::string& error) { OnFacebookLoggedIn(error); });
}

void AuthManager::OnFacebookLoggedIn(const std::string& error) {
  Track("OnFacebookLoggedIn");
  if (!error.empty() || !Facebook().Token()) {
    Track("OnFacebookLoggedInWithError", {{"error", error}});
    OpenPopup("Facebook Login Error", error, [this] {
      ClearFacebookToken();
      authService.Authenticate();
    });
  } else {
    StoreFacebookToken();
    PlayFabLinkOrLoginWithFacebook();
  }
  OnFacebookStatusChanged.Raise();
}

void AuthManager::StoreFacebookToken() {
  Track("StoreFacebookToken");
  const auto& token = Facebook().Token();
  if (!token) return;
  authService.AuthTicket = token->text;
  authService.ReuseFacebookAccessToken = false;
  PlayFabAuthService::SetFacebookToken(*token);
}

void AuthManager::PlayFabLinkOrLoginWithFacebook() {
  Track("PlayFabLinkOrLoginWithFacebook");
  if (isLinking) {
    authService.Link(Authtypes::Facebook,
                     {.onNewTokenRequired =
                          [this] {
                            ClearFacebookToken();
                            Facebook().SignOut();
                            RequestLoginFacebook();
                          },
                      .onAccountAlreadyLinked = [this] { OnAccountAlreadyLinked.Raise(); }});
  } else {
    authService.Authenticate(Authtypes::Facebook);
  }
  OnFacebookStatusChanged.Raise();
}

void AuthManager::ClearFacebookToken() {
  authService.ReuseFacebookAccessToken = false;
  authService.AuthTicket.clear();
  PlayFabAuthService::SetFacebookToken({});
}

void AuthManager::LeaveFacebook() {
  Log("Logging out Facebook...");
  if (Facebook().IsSignedIn()) {
    SocialEvents::Instance().Log("Logout", {});
    Facebook().SignOut();
  }
  PlayFabAuthService::ClearAuthType();
  ClearFacebookToken();
}

void AuthManager::LogoutFacebook() {
  Track("LogoutFacebook");
  LeaveFacebook();
  OnFacebookStatusChanged.Raise();
  authService.Authenticate();
}

// ---- Google

void AuthManager::LoginGoogle(bool linking) {
  Track("LoginGoogle");
  const auto onSignedIn = [this, linking](const std::string& error) {
    Log("Google sign-in: " + (error.empty() ? "success" : error));
    if (!error.empty()) {  // without it, the device is the way in
      authService.InvokeLinkFailed(Authtypes::Google, error);
      if (!linking) authService.OnDisplayAuthentication.Raise(Authtypes::Silent);
      return;
    }
    authService.AuthTicket = Google().Token()->text;
    if (authService.AuthTicket.empty())
      return authService.InvokeLinkFailed(Authtypes::Google, "NO AUTH-CODE");
    if (!linking) return authService.Authenticate(Authtypes::Google);
    authService.Link(Authtypes::Google, {.onNewTokenRequired = [this] { LoginGoogle(true); },
                                         .onAccountAlreadyLinked = [this] { LoginGoogle(false); }});
  };
  if (Google().IsInitialized()) return Google().SignIn(onSignedIn);
  Google().Initialize([onSignedIn] { Google().SignIn(onSignedIn); });
}

// ---- Leaving a provider: the device takes its place

void AuthManager::Logout(Event<>& statusChanged) {
  PlayFabAuthService::ClearAuthType();
  authService.AuthTicket.clear();
  statusChanged.Raise();
  authService.Authenticate();
}

void AuthManager::LogoutGoogle() {
  Track("LogoutGoogle");
  Google().SignOut();
  Logout(OnGoogleStatusChanged);
}

void AuthManager::LogoutAll() {
  Track("LogoutAll");
  cachedPlayFabId.clear();
  const Authtypes type = PlayFabAuthService::AuthType();
  if (type == Authtypes::Facebook) return LeaveFacebook();
  Log("Logging out...");
  if (type == Authtypes::Google) Google().SignOut();
  PlayFabAuthService::ClearAuthType();
  authService.AuthTicket.clear();
}

}  // namespace Viza
