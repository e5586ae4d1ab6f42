// The part of ConfigPopup that displays and links external accounts.
#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/yes_no_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/session/auth_manager.h"
#include "player/session/sign_in_texts.h"
#include "popups/account/config_popup.h"
#include "texts/account.h"
#include "texts/session.h"

namespace Viza {

// ---- Display

static bool IsLoggedIn(Authtypes provider) {
  // Only the provider of the current session can count as logged in, so Facebook and Google are
  // not both true at once.
  if (PlayFabAuthService::AuthType() != provider) return false;
  if (provider == Authtypes::Facebook) return SocialSignIn::Of(SocialProvider::Facebook).IsSignedIn();
  // Providers other than Facebook are judged by the ticket that AuthManager holds; an empty one
  // means signed out.
  return !AuthManager::instance().authService.AuthTicket.empty();
}

static void TrackLoginStatus(std::string_view provider, bool isLoggedIn) {
  // For example, "Google" and true give "config_OnGoogleStatusChanged_True".
  AppService::Tracking().Event(
      Format("config_On{0}StatusChanged_{1}", provider, isLoggedIn ? "True" : "False"));
}
void ConfigPopup::OnFacebookStatusChanged() {
  TrackLoginStatus("Facebook", IsLoggedIn(Authtypes::Facebook));
  ShowAccountButtons();
}
void ConfigPopup::OnGoogleStatusChanged() {
  TrackLoginStatus("Google", IsLoggedIn(Authtypes::Google));
  ShowAccountButtons();
}

/// Shows the buttons for signing in and out. While the player is signed in with one provider, the other
/// provider's buttons are disabled. All are disabled while a sign-in or sign-out is pending.
void ConfigPopup::ShowAccountButtons() {
  const bool isLoggedInToFacebook = IsLoggedIn(Authtypes::Facebook),
             isLoggedInToGoogle = IsLoggedIn(Authtypes::Google);
  const bool canChangeLogin = !AuthManager::instance().PendingLoggingIn();

  // Exactly one button of each pair is active: login while signed out, logout while signed in.
  facebookLoginButton->Object().SetActive(!isLoggedInToFacebook);
  facebookLogoutButton->Object().SetActive(isLoggedInToFacebook);
  serviceLoginButton->Object().SetActive(!isLoggedInToGoogle);
  serviceLogoutButton->Object().SetActive(isLoggedInToGoogle);
  // With Facebook signed in and nothing pending, Facebook's logout button can be pressed and both
  // Google buttons cannot. With neither signed in, both login buttons can.
  facebookLoginButton->interactable = facebookLogoutButton->interactable =
      canChangeLogin && !isLoggedInToGoogle;
  serviceLoginButton->interactable = serviceLogoutButton->interactable =
      canChangeLogin && !isLoggedInToFacebook;
  UpdateLinkedStatus();
}

/// Shows the external account that is linked, or the player's public id if there is none. The device's id
/// must stay secret, because it is sufficient to sign in.
void ConfigPopup::UpdateLinkedStatus() {
  const AuthManager& auth = AuthManager::instance();
  // Facebook is tested first, so its icon is shown even if another service is linked as well.
  linkedIcon->sprite = Sprite(auth.IsLinked(Authtypes::Facebook) ? "sign/friend"
                              : auth.isLinkedServices()          ? "sign/person"
                                                                 : "sign/link");
  std::string account =
      auth.isLinkedServices() ? auth.ServiceIdWithPlatform() : *PlayFabAuthService::PlayFabId;
  // Keeps the text on one line: "A\nB" is shown as "A B".
  std::ranges::replace(account, '\n', ' ');
  linkedInfo->text = account;
  AppService::Tracking().Event("config_UpdateLinkedStatus",
                               {{"class", "ConfigPopup"}, {"linkedInfo", account}});
}

void ConfigPopup::OnLinkFailed(Authtypes provider, const std::string& reason) {
  // The answer may arrive after the player has closed the popup; then neither the event nor the
  // alert is wanted.
  if (!IsOpen()) return;
  // The analytics get the raw reason, while the player sees the text that LinkErrorText() makes of
  // it.
  AppService::Tracking().Event(
      "config_OnLinkFailed",
      {{"class", "ConfigPopup"}, {"authType", std::string(NameOf(provider))}, {"reason", reason}});
  AlertPopup::Open(
      Texts::configPopupAlertLinkFailedTitle(),
      Format(Texts::configPopupAlertLinkFailedBodyFormat(), GetLinkTarget(provider), LinkErrorText(reason)));
}

// ---- Linking and signing out

/// Asks for confirmation, because linking or signing out may switch to another account.
static void AskToChangeAccount(Authtypes provider, std::function<void()> onYes) {
  // Silent names no provider to link, so it marks the request as a sign-out.
  const bool isLogout = provider == Authtypes::Silent;
  // Read once and copied into the yes handler, so the reported event matches the wording the
  // player saw, even if the linked state changes while the popup is open.
  const bool isFirstLink = !AuthManager::instance().isLinkedServices();
  // Capturing by reference relies on OpenPopup() running this setup before it returns. The yes
  // handler runs later and must therefore copy what it needs, including onYes.
  Spotlight::sceneCommand()->OpenPopup<YesNoPopup>([&](YesNoPopup& popup) {
    if (isLogout) {
      // The text names the provider of the current session, because `provider` is just Silent
      // here.
      popup.SetPopup(
          Texts::configPopupAlertUnlinkTitle(),
          Format(Texts::configPopupAlertUnlinkBodyFormat(), GetLinkTarget(PlayFabAuthService::AuthType())),
          Texts::configPopupAlertUnlinkYes(), Texts::configPopupAlertUnlinkNo());
    } else {
      // The first link has its own wording; once a service is linked, the second set of texts is
      // used.
      popup.SetPopup(isFirstLink ? Texts::configPopupAlertLink1Title() : Texts::configPopupAlertLink2Title(),
                     Format(isFirstLink ? Texts::configPopupAlertLink1BodyFormat()
                                        : Texts::configPopupAlertLink2BodyFormat(),
                            GetLinkTarget(provider)),
                     Texts::configPopupAlertLinkYes(), Texts::configPopupAlertLinkNo());
    }
    popup.onYes.Add(&popup, [=] {
      ConfigPopup::ButtonTrackingEvent(isLogout      ? "warningpopup_AlertUnlink_yes"
                                       : isFirstLink ? "warningpopup_AlertUnlink1_yes"
                                                     : "warningpopup_AlertUnlink2_yes");
      onYes();
      // Follows onYes(), which starts the sign-in or sign-out that the spinner is to cover.
      AuthManager::instance().ShowSpinnerWhileSigningIn();
    });
  });
}

void ConfigPopup::OnFacebookLoginClicked() {
  ButtonTrackingEvent("facebookLoginButton");
  // The login begins only after a yes; otherwise the current account stays as it is.
  AskToChangeAccount(Authtypes::Facebook, [] { AuthManager::instance().LoginFacebook(true); });
}
void ConfigPopup::OnFacebookLogoutClicked() {
  ButtonTrackingEvent("facebookLogoutButton");
  AskToChangeAccount(Authtypes::Silent, [] { AuthManager::instance().LogoutFacebook(); });
}
void ConfigPopup::OnServiceLoginClicked() {
  ButtonTrackingEvent("serviceLoginButton");
  AskToChangeAccount(Authtypes::Google, [] { AuthManager::instance().LoginGoogle(true); });
}
void ConfigPopup::OnServiceLogoutClicked() {
  ButtonTrackingEvent("serviceLogoutButton");
  // Google's sign-out passes Silent as Facebook's does; only the action after the yes differs.
  AskToChangeAccount(Authtypes::Silent, [] { AuthManager::instance().LogoutGoogle(); });
}

}  // namespace Viza
