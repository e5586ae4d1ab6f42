// Signing in with external accounts, and linking them. If the session ends during a provider's sign-in, the
// result is ignored, because the next session signs in by itself.
#include "core/popups/yes_no_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/log.h"
#include "online/accounts/account_client.h"
#include "online/platform/analytics.h"
#include "player/session/auth_manager.h"
#include "player/session/sign_in_texts.h"
#include "texts/session.h"

namespace Viza {

static SocialSignIn& Facebook() { return SocialSignIn::Of(SocialProvider::Facebook); }

// ---- All providers

/// Called when a provider's token was refused. Requests a new one with `renewToken`. If that was refused too,
/// reports the failure instead.
void AuthManager::RenewTokenOnce(Authtypes provider, AccountErrorCode refusal,
                                 const std::function<void()>& renewToken) {
  // std::exchange returns the old value, so the first refusal of an attempt finds false, sets the
  // flag and renews. The second finds true and goes on to InvokeLinkFailed.
  if (!std::exchange(m_hasRenewedToken, true)) return renewToken();
  authService.InvokeLinkFailed(provider, std::string(NameOf(refusal)));
}

/// Lets the player choose between two accounts: the current one, and the one that the external account opens.
void AuthManager::AskWhichAccount(Authtypes provider, std::function<void()> switchAccount) {
  // Both callers pass a `switchAccount` that begins with its own TryBeginSignInChange, so the link
  // attempt has to end before it runs. It also ends here for a player who decides to keep the
  // current account.
  EndSignInChange();
  BaseScene* scene = Spotlight::sceneCommand();
  if (!scene) return switchAccount();  // the player can't be asked
  scene->OpenPopup<YesNoPopup>([&](YesNoPopup& popup) {
    popup.SetPopup(Texts::configPopupAlertLink2Title(),
                   Format(Texts::configPopupAlertLink2BodyFormat(), GetLinkTarget(provider)),
                   Texts::configPopupAlertLinkYes(), Texts::configPopupAlertLinkNo());
    // The answer comes after this method has returned, so the handler takes ownership of
    // `switchAccount`. No handler is added for the other answer, which leaves the current account
    // in use.
    popup.onYes.Add(this, [this, enterOther = std::move(switchAccount)] {
      enterOther();
      ShowSpinnerWhileSigningIn();
    });
  });
}

// ---- Facebook

void AuthManager::LoginFacebook(bool linking) {
  // Enters the chain at the first step that is still needed: Initialize, RequestLoginFacebook, or
  // PlayFabLinkOrLoginWithFacebook if the provider is already signed in. The later steps run from
  // callbacks without a mode parameter, so they read isLinking.
  Log("Initializing Facebook...");
  Track("LoginFacebook");
  // Must come before the two members below are written. Otherwise a rejected call would change the
  // mode of an attempt whose callbacks are still to come.
  if (!TryBeginSignInChange(linking)) return;
  isLinking = linking;
  m_hasRenewedToken = false;
  if (!Facebook().IsInitialized()) return Facebook().Initialize([this] { OnFacebookInitialized(); });
  SocialEvents::Instance().Log("Login", {});
  if (!Facebook().IsSignedIn()) return RequestLoginFacebook();
  StoreFacebookToken();
  PlayFabLinkOrLoginWithFacebook();
}

void AuthManager::OnFacebookInitialized() {
  Track("OnFacebookInitialized");
  OnFacebookStatusChanged.Raise();
  // The callback carries no result, so success is read from the provider itself.
  if (Facebook().IsInitialized()) {
    SocialEvents::Instance().LogActivation();
    return RequestLoginFacebook();
  }
  LogWarning("Failed to Initialize the Facebook SDK");
  authService.InvokeLinkFailed(Authtypes::Facebook,
                               std::string(NameOf(AccountErrorCode::ProviderNotAvailable)));
  // A player who is linking already has an account and stays in it. A login has none yet, so it
  // falls back to the silent sign-in.
  if (!isLinking) authService.OnDisplayAuthentication.Raise(Authtypes::Silent);
}

void AuthManager::RequestLoginFacebook() {
  Track("RequestLoginFacebook");
  // While the provider is signed in and the saved token is valid, the token is used again without
  // a new sign-in. A renewal therefore clears the token and signs out first, to get past this
  // shortcut.
  if (Facebook().IsSignedIn() && PlayFabAuthService::IsValidFacebookToken()) {
    authService.ReuseFacebookAccessToken = true;
    authService.AuthTicket = PlayFabAuthService::FacebookAccessToken();
    return PlayFabLinkOrLoginWithFacebook();
  }
  OnFacebookStatusChanged.Raise();
  // MakeSessionEndCheck is called now and not in the callback, so the check refers to the session
  // in which the sign-in began.
  Facebook().SignIn(
      [this, isSessionOver = AccountClient::Instance().MakeSessionEndCheck()](AccountErrorCode error) {
        if (!isSessionOver()) OnFacebookLoggedIn(error);
      });
}

void AuthManager::OnFacebookLoggedIn(AccountErrorCode error) {
  Track("OnFacebookLoggedIn");
  if (error == AccountErrorCode::None) {
    StoreFacebookToken();
    PlayFabLinkOrLoginWithFacebook();
  } else {
    Track("OnFacebookLoggedInWithError", {{"error", error}});
    // Returns before the popup, because closing the popup of a login continues with Authenticate,
    // which shouldn't follow an outage. The status event at the end is skipped too.
    if (!isLinking && IsOutage(error)) return authService.OnSilentLoginFailed();
    // A failed link is finished at this point. A login isn't: it goes on with Authenticate when
    // the popup's callback runs.
    if (isLinking) EndSignInChange();
    // The mode is copied into the callback, because another attempt may change isLinking while the
    // popup is open.
    OpenPopup(std::string(Texts::facebookLoginErrorTitle()), std::string(SignInErrorText(error)),
              [this, linking = isLinking] {
                ClearFacebookToken();
                if (!linking) authService.Authenticate();
              });
  }
  OnFacebookStatusChanged.Raise();
}

void AuthManager::StoreFacebookToken() {
  Track("StoreFacebookToken");
  const auto& token = Facebook().Token();
  // Without a token, AuthTicket and the saved token keep their previous values.
  if (!token) return;
  authService.AuthTicket = token->text;
  authService.ReuseFacebookAccessToken = false;
  // Saves the token so that RequestLoginFacebook can use it again later. ReuseFacebookAccessToken
  // is false here because this ticket comes directly from the provider.
  PlayFabAuthService::SetFacebookToken(*token);
}

void AuthManager::PlayFabLinkOrLoginWithFacebook() {
  Track("PlayFabLinkOrLoginWithFacebook");
  if (isLinking) {
    authService.Link(Authtypes::Facebook, {.onNewTokenRequired =
                                               [this] {
                                                 // Both steps are needed before the renewal, because
                                                 // RequestLoginFacebook would otherwise take the
                                                 // refused token again. They come before
                                                 // RenewTokenOnce, so the refused token is also
                                                 // dropped when no further renewal is allowed.
                                                 ClearFacebookToken();
                                                 Facebook().SignOut();
                                                 RenewTokenOnce(Authtypes::Facebook,
                                                                AccountErrorCode::InvalidFacebookToken,
                                                                [this] { RequestLoginFacebook(); });
                                               },
                                           .onAccountAlreadyLinked =
                                               [this] {
                                                 OnAccountAlreadyLinked.Raise();
                                                 AskWhichAccount(Authtypes::Facebook, [this] {
                                                   // Goes directly to AuthenticateFacebook, so this
                                                   // switch doesn't pass through the provider's sign-in
                                                   // again. The other providers start over with
                                                   // LoginWith.
                                                   if (TryBeginSignInChange(true))
                                                     authService.AuthenticateFacebook();
                                                 });
                                               }});
  } else {
    authService.Authenticate(Authtypes::Facebook);
  }
  OnFacebookStatusChanged.Raise();
}

// AuthTicket is shared by all providers, so this also discards a ticket that came from another
// one.
void AuthManager::ClearFacebookToken() {
  authService.ReuseFacebookAccessToken = false;
  authService.AuthTicket.clear();
  PlayFabAuthService::SetFacebookToken({});
}

// ---- Other providers

void AuthManager::LoginWith(Authtypes provider, bool linking) {
  // Here the mode travels as a parameter and in the captures of the callbacks. This path neither
  // reads nor sets isLinking, which belongs to the Facebook steps.
  if (!TryBeginSignInChange(linking)) return;
  // Reset here and not in SignInToProvider, because a renewal calls that method again. Resetting
  // it there would allow endless renewals while the service keeps refusing the token.
  m_hasRenewedToken = false;
  GetStatusChangedEvent(provider)->Raise();
  SignInToProvider(provider, linking);
}

void AuthManager::SignInToProvider(Authtypes provider, bool linking) {
  Track("Login" + std::string(NameOf(provider)));
  // Kept as a function so that it can run at once or as the callback of Initialize. The session
  // check is created before either, so a session that ends during the initialization is noticed as
  // well.
  const auto signIn = [this, provider, linking,
                       isSessionOver = AccountClient::Instance().MakeSessionEndCheck()] {
    GetSocialSignIn(provider).SignIn([=, this](AccountErrorCode error) {
      if (!isSessionOver()) OnProviderSignInFinished(provider, linking, error);
    });
  };
  GetSocialSignIn(provider).IsInitialized() ? signIn() : GetSocialSignIn(provider).Initialize(signIn);
}

void AuthManager::OnProviderSignInFinished(Authtypes provider, bool linking, AccountErrorCode error) {
  Log(Format("{0} sign-in: {1}", provider, error));
  if (error != AccountErrorCode::None) {
    authService.InvokeLinkFailed(provider, std::string(NameOf(error)));
    // When linking, the report is enough, because the player remains in the current account.
    if (linking) return;
    // Signs in with the device instead. But if the connection or the server has failed, reports the failure,
    // because the device could open a different account.
    return IsOutage(error) ? authService.OnSilentLoginFailed()
                           : authService.OnDisplayAuthentication.Raise(Authtypes::Silent);
  }
  // Relies on the provider holding a token whenever it reports None.
  authService.AuthTicket = GetSocialSignIn(provider).Token()->text;
  // For this provider the ticket is the text of a ProviderProof, from which the Game Center fields
  // are taken. AuthTicket must therefore be set first.
  if (provider == Authtypes::Apple)
    authService.CurrentGameCenterInfo = GameCenterInfo::Of(authService.AuthTicket);
  if (!linking) return authService.Authenticate(provider);
  authService.Link(provider,
                   {.onNewTokenRequired =
                        [=, this] {
                          // Renews through SignInToProvider, because the sign-in change begun by
                          // LoginWith is still in progress and must not be begun twice. The
                          // reported code is the same for every provider that takes this path.
                          RenewTokenOnce(provider, AccountErrorCode::InvalidGoogleToken,
                                         [=, this] { SignInToProvider(provider, true); });
                        },
                    .onAccountAlreadyLinked =
                        [=, this] { AskWhichAccount(provider, [=, this] { LoginWith(provider, false); }); }});
}

// ---- Signing out

/// Switches to the account that is linked to the device. Creates an account if there is none. If the request
/// fails, the next start signs in as before.
void AuthManager::LogoutFrom(Authtypes provider) {
  Track("Logout" + std::string(NameOf(provider)));
  if (!TryBeginSignInChange(true)) return;
  GetStatusChangedEvent(provider)->Raise();
  // Nothing is signed out or cleared here before the request, so a failure leaves the earlier
  // sign-in data in place.
  authService.CreateAccount();
}

void AuthManager::SignOutOfProviders() {
  for (const Authtypes provider : kProviders) {
    SocialSignIn& kit = GetSocialSignIn(provider);
    if (!kit.IsSignedIn()) continue;
    Log(Format("Logging out {0}...", provider));
    if (provider == Authtypes::Facebook) SocialEvents::Instance().Log("Logout", {});
    kit.SignOut();
  }
  // Runs even if no provider was signed in, because a saved token or ticket may remain from
  // earlier.
  ClearFacebookToken();
  authService.CurrentGameCenterInfo = {};
}

// Unlike LogoutFrom, this doesn't begin another sign-in. It only drops the local identity, the
// session and the providers' sign-ins, and leaves the next step to the caller.
void AuthManager::LogoutAll() {
  Track("LogoutAll");
  cachedPlayFabId.clear();
  PlayFabAuthService::ClearAuthType();
  AccountClient::Instance().SignOut();
  SignOutOfProviders();
}

}  // namespace Viza
