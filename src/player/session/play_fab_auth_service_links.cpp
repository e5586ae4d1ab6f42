// Links accounts to providers such as Google, and removes such links.
#include <algorithm>

#include "engine/device/application.h"
#include "engine/format.h"
#include "engine/log.h"
#include "online/accounts/account_client.h"
#include "player/session/play_fab_auth_service.h"

namespace Viza {
namespace {

using Code = AccountErrorCode;

/// The differences between the providers when an account is linked.
struct LinkRules {
  std::string_view operation, logName;
  Code tokenError;                   // after this error, a new token may help
  std::string_view eventPrefix;      // for tracking
  std::vector<Code> providerErrors;  // after these errors, `providerErrorEvent` is tracked
  std::string_view providerErrorEvent = {};
};

const LinkRules& GetLinkRules(Authtypes provider) {
  static const LinkRules facebook{"LinkWithFacebook",
                                  "facebook",
                                  Code::InvalidFacebookToken,
                                  "ERROR_",
                                  {Code::FacebookAPIError, Code::GoogleOAuthNotConfiguredForTitle,
                                   Code::GoogleOAuthNoIdTokenIncludedInResponse},
                                  "ERROR_FacebookAPIError"};
  static const LinkRules google{"LinkWithGoogle",
                                "google",
                                Code::InvalidGoogleToken,
                                "ERROR_",
                                {Code::GoogleOAuthError, Code::GoogleOAuthNotConfiguredForTitle,
                                 Code::GoogleOAuthNoIdTokenIncludedInResponse},
                                "ERROR_GoogleOAuthError"};
  static const LinkRules gameCenter{"LinkWithGameCenter", "gamecenter", Code::InvalidGoogleToken, "", {}};
  static const LinkRules apple{
      "LinkWithSignInWithApple", "SignInWithApple", Code::InvalidIdentityProviderId, "", {}};
  switch (provider) {
    case Authtypes::Facebook:
      return facebook;
    case Authtypes::Google:
      return google;
    case Authtypes::Apple:
      return gameCenter;
    default:
      return apple;
  }
}

}  // namespace

SocialSignIn& GetSocialSignIn(Authtypes provider) {
  return SocialSignIn::Of(provider == Authtypes::Facebook ? SocialProvider::Facebook
                          : provider == Authtypes::Google ? SocialProvider::Google
                          : provider == Authtypes::Apple  ? SocialProvider::GameCenter
                                                          : SocialProvider::Apple);
}

const std::string& LinkedId(const UserAccountInfo& info, Authtypes provider) {
  static const std::string none;
  switch (provider) {
    case Authtypes::Facebook:
      return info.FacebookInfo.FacebookId;
    case Authtypes::Google:
      return info.GoogleInfo.GoogleId;
    case Authtypes::Apple:
      return info.GameCenterInfo.GameCenterId;
    case Authtypes::SignInWithApple:
      return info.AppleAccountInfo.AppleSubjectId;
    default:
      return none;
  }
}

bool IsOwnLink(const UserAccountInfo& info, Authtypes provider) {
  const std::string& id = LinkedId(info, provider);
  return !id.empty() && id == GetSocialSignIn(provider).StoredAccountId();
}

void PlayFabAuthService::Link(Authtypes provider, const LinkErrorHandlers& errorHandlers) {
  Track(GetLinkRules(provider).operation);
  switch (provider) {
    case Authtypes::Facebook:
      if (!SocialSignIn::Of(SocialProvider::Facebook).IsSignedIn() || AuthTicket.empty())
        return InvokeLinkFailed(provider, std::string(NameOf(Code::ProviderNotAvailable)));
      return LinkWith(LinkFacebookAccount{AuthTicket, false}, provider, errorHandlers);
    case Authtypes::Google:
      return LinkWith(LinkGoogleAccount{AuthTicket}, provider, errorHandlers);
    case Authtypes::Apple:
      return LinkWith(
          LinkGameCenterAccount{CurrentGameCenterInfo.playerID, CurrentGameCenterInfo.publicKeyUrl,
                                CurrentGameCenterInfo.salt, CurrentGameCenterInfo.signature,
                                std::to_string(CurrentGameCenterInfo.timestamp)},
          provider, errorHandlers);
    case Authtypes::SignInWithApple:
      return LinkWith(LinkApple{AuthTicket, false}, provider, errorHandlers);
    default:
      return;  // not a provider
  }
}

template <class Call>
void PlayFabAuthService::LinkWith(const Call& call, Authtypes provider,
                                  const LinkErrorHandlers& errorHandlers) {
  AccountClient::Instance().Send(
      call, [this, provider](const EmptyResult&) { OnLinked(provider); },
      [this, provider, errorHandlers](const AccountError& error) {
        OnLinkError(provider, errorHandlers, error);
      });
}

/// Called when the account is linked to the provider. Unlinks the device id last, because the client can sign
/// in through the provider by then.
void PlayFabAuthService::OnLinked(Authtypes provider) {
  Log("linking " + std::string(GetLinkRules(provider).logName) + " success");
  SetAuthType(provider);
  SetRenewalLogin(provider);
  OnLinkSuccess.Raise();
  UpdateAvatarUrl();
  UnlinkDeviceID();
}

void PlayFabAuthService::OnLinkError(Authtypes provider, const LinkErrorHandlers& errorHandlers,
                                     const AccountError& error) {
  const LinkRules& rules = GetLinkRules(provider);
  Log(Format("linking {0} failed: {1}", rules.logName, error.GenerateErrorReport()));
  Track(rules.operation, {{"ERROR", error.Error}});
  const bool isClaimed =
      error.Error == Code::LinkedAccountAlreadyClaimed || error.Error == Code::LinkedIdentifierAlreadyClaimed;
  const auto trackError = [&](Code code) {
    Track(std::string(rules.eventPrefix) + std::string(NameOf(code)));
  };
  if (isClaimed) {
    trackError(Code::LinkedAccountAlreadyClaimed);
    return errorHandlers.onAccountAlreadyLinked();
  }
  if (error.Error == rules.tokenError) {
    trackError(rules.tokenError);
    return errorHandlers.onNewTokenRequired();
  }
  if (error.Error == Code::AccountAlreadyLinked) trackError(error.Error);
  if (std::ranges::count(rules.providerErrors, error.Error) > 0) Track(rules.providerErrorEvent);
  std::string reason(NameOf(error.Error));
  if (provider != Authtypes::Facebook) reason += " " + error.ErrorMessage;
  VerifyFailedLink(provider, reason);
}

/// Checks whether the account is linked after all. The reply may have been lost, or the account may have been
/// linked before.
void PlayFabAuthService::VerifyFailedLink(Authtypes provider, const std::string& reason) {
  AccountClient::Instance().Send(
      GetPlayerCombinedInfo{{.GetUserAccountInfo = true}},
      [=, this](const GetPlayerCombinedInfoResult& read) {
        const UserAccountInfo info = read.InfoResultPayload.AccountInfo.value_or(UserAccountInfo());
        IsOwnLink(info, provider) ? OnLinked(provider) : InvokeLinkFailed(provider, reason);
      },
      [=, this](const AccountError&) { InvokeLinkFailed(provider, reason); });
}

// ---- Unlinking, and the player's picture

template <class Call>
void PlayFabAuthService::UnlinkWith(const Call& call, const std::string& what, const std::string& id) {
  if (std::exchange(unlinking, true)) return;
  Log("unlinking " + what + (id.empty() ? "" : " " + MaskId(id)));
  Track(Call::kName, id.empty() ? EventParameters() : EventParameters{{"deviceId", MaskId(id)}});
  AccountClient::Instance().Send(
      call, [this](const EmptyResult&) { unlinking = false; },
      [this](const AccountError&) { unlinking = false; });
}

void PlayFabAuthService::Unlink(Authtypes provider) {
  switch (provider) {
    case Authtypes::Facebook:
      return UnlinkWith(UnlinkFacebookAccount(), "facebook");
    case Authtypes::Google:
      return UnlinkWith(UnlinkGoogleAccount(), "google");
    case Authtypes::Apple:
      return UnlinkWith(UnlinkGameCenterAccount(), "apple(gamecenter)");
    case Authtypes::SignInWithApple:
      return UnlinkWith(UnlinkApple(), "apple(signInWithApple)");
    default:
      return;  // not a provider
  }
}
void PlayFabAuthService::UnlinkAndroidDeviceID(const std::string& deviceId) {
  UnlinkWith(Viza::UnlinkAndroidDeviceID{deviceId}, "android device id", deviceId);
}
void PlayFabAuthService::UnlinkIOSDeviceID(const std::string& deviceId) {
  UnlinkWith(Viza::UnlinkIOSDeviceID{deviceId}, "ios device id", deviceId);
}
void PlayFabAuthService::UnlinkCustomID(const std::string& customId) {
  UnlinkWith(Viza::UnlinkCustomID{customId}, "custom id");
}
void PlayFabAuthService::UnlinkDeviceID() {
  Track("UnlinkDeviceID");
  UnlinkAndroidDeviceID(Application::current->deviceId);
}

void PlayFabAuthService::UnlinkSilentAuth() {
  SilentlyAuthenticate([this](const LoginResult*) { UnlinkDeviceID(); });
}

void PlayFabAuthService::UpdateAvatarUrl() {
  const auto picture = [] {
    switch (AuthType()) {
      case Authtypes::Facebook:
        return "facebook.png";
      case Authtypes::Google:
        return "googleplay.png";
      case Authtypes::Apple:
        return "gamecenter.png";
      default:
        return "custom.png";
    }
  };
  AccountClient::Instance().Send(Viza::UpdateAvatarUrl{std::string("/Assets/img/playstream/") + picture()});
}

}  // namespace Viza
