/*
 * Signs the player in, with the method stored on the device or one that the caller names, and
 * stores the settings for this. Both Authenticate functions go through LogInWithType to the
 * function for the method, which sends its request with LogIn. A successful sign-in normally ends
 * in FinishLogin, which stores the method for the next start and raises OnLoginSuccess. Failures
 * are reported by events too: OnDisplayAuthentication when the player has to choose or repeat a
 * sign-in, OnLoginFailed for a ban, and others for a missing account or an error.
 */
#include "player/session/play_fab_auth_service.h"

#include "engine/device/application.h"
#include "engine/device/crypto.h"
#include "engine/device/encoding.h"
#include "engine/device/preferences.h"
#include "engine/device/protected_storage.h"
#include "engine/format.h"
#include "engine/log.h"
#include "online/accounts/account_client.h"
#include "player/session/auth_manager.h"
#include "rules/global_common.h"
#include "rules/time_helper.h"

namespace Viza {

// The remember-me id and the Facebook token are kept in ProtectedStorage, the other values in
// Preferences. Changing a key loses what devices have already stored under it.
static constexpr std::string_view kRememberMeKey = "PlayFabLoginRemember",
                                  kRememberMeIdKey = "PlayFabIdPassGuid",
                                  kFacebookTokenKey = "PlayFabFacebookAccessToken",
                                  kFacebookTokenExpiryKey = "PlayFabFacebookAccessTokenExpired";
static constexpr std::string_view kInvalidFacebookTokenMessage = "Invalid Facebook token";

// Keeps four characters at most, and only of ids longer than 8: ABCDEFGHIJ becomes "ABCD...", but
// ABCDEFGH becomes just "...".
std::string MaskId(const std::string& id) { return id.substr(0, id.size() > 8 ? 4 : 0) + "..."; }

// ---- Settings stored on the device

static constexpr std::string_view kAuthTypeKey = "PlayFabAuthType", kLastServerKey = "PlayFabLastAuthType";

/// Returns the preference key for the sign-in method of the current server. Each server has its own
/// accounts.
static std::string AuthTypeKey() {
  const std::string key(kAuthTypeKey);
  return GlobalCommon::hasEmbeddedServer ? key : key + " " + *GlobalCommon::roomServerEndpoint;
}

static Authtypes ReadAuthType(std::string_view key) {
  const int number = Preferences::GetInt(key);
  // A stored number without a name in the enum counts as None, so an unknown value on the device
  // leads to the choice of a sign-in method.
  return NameOf(Authtypes(number)).empty() ? Authtypes::None : Authtypes(number);
}
Authtypes PlayFabAuthService::AuthType() { return ReadAuthType(AuthTypeKey()); }
Authtypes PlayFabAuthService::LegacyAuthType() { return ReadAuthType(kAuthTypeKey); }
void PlayFabAuthService::SetAuthType(Authtypes type) {
  Preferences::SetInt(AuthTypeKey(), static_cast<int>(type));
  Preferences::SetText(kLastServerKey, AuthTypeKey());
  // Saved at once, because the previous sign-in method may be unlinked next.
  Preferences::Save();
}
void PlayFabAuthService::ClearAuthType() { SetAuthType(Authtypes::None); }
bool PlayFabAuthService::HasServerAddressChanged() {
  // With nothing stored, the default is the current key, so the first start doesn't count as a
  // change.
  return Preferences::GetText(kLastServerKey, AuthTypeKey()) != AuthTypeKey();
}
// The default of -1 separates a server without an entry from one for which 0 was stored.
bool PlayFabAuthService::HasSignedOut() { return Preferences::GetInt(AuthTypeKey(), -1) == 0; }

bool PlayFabAuthService::RememberMe() { return Preferences::GetInt(kRememberMeKey) != 0; }
void PlayFabAuthService::SetRememberMe(bool remember) { Preferences::SetInt(kRememberMeKey, remember); }
std::string PlayFabAuthService::RememberMeId() { return ProtectedStorage::Get(kRememberMeIdKey); }
void PlayFabAuthService::RenewRememberMeId() {
  std::string id = ToHex(Crypto::RandomBytes(16));
  // Goes from back to front, so an inserted hyphen doesn't move the places still to come. The 32
  // digits become groups of 8, 4, 4, 4 and 12.
  for (const std::size_t place : {20u, 16u, 12u, 8u}) id.insert(place, 1, '-');
  ProtectedStorage::Set(kRememberMeIdKey, id);
}
void PlayFabAuthService::ClearRememberMe() {
  Preferences::Delete(kRememberMeKey);
  ProtectedStorage::Set(kRememberMeIdKey, "");
}

std::string PlayFabAuthService::FacebookAccessToken() { return ProtectedStorage::Get(kFacebookTokenKey); }
int PlayFabAuthService::FacebookAccessTokenExpired() { return Preferences::GetInt(kFacebookTokenExpiryKey); }
void PlayFabAuthService::SetFacebookToken(const SocialToken& token) {
  ProtectedStorage::Set(kFacebookTokenKey, token.text);
  Preferences::SetInt(kFacebookTokenExpiryKey, token.expiresAt);
}
bool PlayFabAuthService::IsValidFacebookToken() {
  // The token counts as expired from the second of its expiry: one that expires at 1000 is valid
  // at 999, but not at 1000.
  return !FacebookAccessToken().empty() && FacebookAccessTokenExpired() > TimeHelper::NowTimestamp();
}

// ---- Signing in

void PlayFabAuthService::Authenticate(const std::string& username, const std::string& password) {
  const Authtypes type = AuthType();
  Track("Authenticate", {{"AuthType", type}, {"PrevAuthType", type}});
  Log(Format("AuthType = {0} (defined)", type));
  LogInWithType(type, username, password);
}

void PlayFabAuthService::Authenticate(Authtypes type, const std::string& username,
                                      const std::string& password) {
  Track("Authenticate", {{"AuthType", type}, {"PrevAuthType", AuthType()}});
  Log(Format("AuthType = {0}", type));
  LogInWithType(type, username, password);
}

// Only PlayFabAccount uses the two text parameters. The sign-in by email reads the fields Email
// and Password, and the providers read AuthTicket or CurrentGameCenterInfo, so the caller must
// fill these first.
void PlayFabAuthService::LogInWithType(Authtypes type, const std::string& username,
                                       const std::string& password) {
  switch (type) {
    case Authtypes::None:
      return OnDisplayAuthentication.Raise(Authtypes::Silent);
    case Authtypes::Silent:
      return SilentlyAuthenticate();
    case Authtypes::EmailAndPassword:
      return AuthenticateEmailPassword();
    case Authtypes::PlayFabAccount:
      return AuthenticatePlayFabAccount(username, password);
    case Authtypes::RegisterPlayFabAccount:
      return AddAccountAndPassword();
    case Authtypes::Facebook:
      return AuthenticateFacebook();
    case Authtypes::Google:
      return LogInWithProvider(type, "AuthenticateGooglePlayGames", "google", "Invalid Google token");
    case Authtypes::Apple:
      return LogInWithProvider(type, "AuthenticateAppleGameCenter", "apple", "Invalid Apple token");
    case Authtypes::SignInWithApple:
      return LogInWithProvider(type, "AuthenticateSignInWithApple", "SignInWithApple",
                               "Invalid SignInWithApple token");
    case Authtypes::UsernameAndPassword:
    case Authtypes::Steam:
      return;  // not supported
  }
}

/// Sends a sign-in request. If the session has ended meanwhile, ignores the result, because the next session
/// signs in by itself.
template <class Call>
void PlayFabAuthService::LogIn(Call call, OnLogin onSuccess, OnError onError) {
  call.InfoRequestParameters = AuthManager::InfoRequestParams;
  // Made before the request is sent, so that it belongs to the session that asked.
  const auto isSessionOver = AccountClient::Instance().MakeSessionEndCheck();
  AccountClient::Instance().Send(
      call,
      [isSessionOver, onSuccess = std::move(onSuccess)](const LoginResult& result) {
        if (isSessionOver()) return;
        // Set before onSuccess, so its handlers already see the id of the new account.
        PlayFabId = result.PlayFabId;
        onSuccess(result);
      },
      [isSessionOver, onError = std::move(onError)](const AccountError& error) {
        if (!isSessionOver()) onError(error);
      });
}

/// Stores the sign-in method for the next start, and reports the success. During a search for accounts, only
/// reports the account.
void PlayFabAuthService::FinishLogin(Authtypes type, const LoginResult& login) {
  // Returns before SetAuthType(), so trying out accounts doesn't change how the next start signs
  // in.
  if (isSearchingForAccount && isSearchingForAccount()) return OnAccountFound.Raise(type, login.PlayFabId);
  SetAuthType(type);
  OnLoginSuccess.Raise(login);
}

void PlayFabAuthService::OnLoginError(const AccountError& error) {
  // A missing account isn't reported as an error: just this event is raised, and
  // OnSilentLoginFailed() isn't called.
  if (error.Error == AccountErrorCode::AccountNotFound) return OnAccountNotFound.Raise();
  OnPlayFabError.Raise(error);
  OnSilentLoginFailed();
}

// Allows the server to create an account for an unknown device. SilentlyAuthenticate doesn't, so
// there an unknown device ends in OnAccountNotFound if no callback was given.
void PlayFabAuthService::CreateAccount() { LogInWithDevice(true, {}); }

void PlayFabAuthService::SilentlyAuthenticate(std::function<void(const LoginResult*)> callback) {
  LogInWithDevice(false, std::move(callback));
}

// With a callback, the caller completes the sign-in: FinishLogin isn't called, and the callback
// gets null on failure. A ban is the exception: CheckBanned reports it, and the callback isn't
// called.
void PlayFabAuthService::LogInWithDevice(bool mayCreateAccount,
                                         std::function<void(const LoginResult*)> callback) {
  const std::string& device = Application::current->deviceId;
  if (device.empty()) {
    if (callback) callback(nullptr);
    return OnUnknownError.Raise("ADI Failed");
  }
  LogIn(
      LoginWithAndroidDeviceID{.AndroidDevice = Application::current->deviceModel,
                               .OS = Application::current->operatingSystem,
                               .AndroidDeviceId = device,
                               .CreateAccount = mayCreateAccount},
      [this, callback](const LoginResult& result) {
        callback ? callback(&result) : FinishLogin(Authtypes::Silent, result);
      },
      [this, callback](const AccountError& error) {
        if (CheckBanned(error)) return;
        Track("SilentlyAuthenticate", {{"ERROR", error.Error}});
        if (!callback) return OnLoginError(error);
        callback(nullptr);
        OnSilentLoginFailed();
      });
}

void PlayFabAuthService::AuthenticateEmailPassword() {
  Track("AuthenticateEmailPassword");
  // Raises OnPlayFabError directly and not through OnLoginError, so an unknown address doesn't
  // lead to OnAccountNotFound.
  const OnError fail = [this](const AccountError& error) { OnPlayFabError.Raise(error); };
  if (RememberMe() && !RememberMeId().empty())
    return LogIn(
        LoginWithCustomID{.CustomId = RememberMeId()},
        [this](const LoginResult& result) { FinishLogin(Authtypes::EmailAndPassword, result); }, fail);
  // Asks the player only if there is neither a remembered sign-in nor any input. If just one of
  // the two fields is filled, the request is sent and the server decides.
  if (!RememberMe() && Email.empty() && Password.empty())
    return OnDisplayAuthentication.Raise(Authtypes::Silent);
  LogIn(
      LoginWithEmailAddress{Email, Password, {}},
      [this](const LoginResult& result) {
        if (RememberMe()) LinkRememberMeId();
        FinishLogin(Authtypes::EmailAndPassword, result);
      },
      fail);
}

/// Links a random id to the account. Later sign-ins use this id, so the password doesn't have to be stored.
void PlayFabAuthService::LinkRememberMeId() {
  RenewRememberMeId();
  AccountClient::Instance().Send(LinkCustomID{RememberMeId(), ForceLink});
}

void PlayFabAuthService::AuthenticatePlayFabAccount(const std::string& username,
                                                    const std::string& password) {
  Track("AuthenticatePlayFabAccount");
  LogIn(
      LoginWithPlayFab{username, password, {}},
      [this](const LoginResult& result) { FinishLogin(Authtypes::PlayFabAccount, result); },
      [this](const AccountError& error) {
        Log("Faile: " + error.GenerateErrorReport());
        OnPlayFabError.Raise(error);
      });
}

/// Signs in with the device, and adds a name, an email address and a password to its account.
void PlayFabAuthService::AddAccountAndPassword() {
  Track("AddAccountAndPassword");
  SilentlyAuthenticate([this](const LoginResult* login) {
    if (!login)
      return OnPlayFabError.Raise(
          {AccountErrorCode::UnknownError, "Silent Authentication by Device failed", {}});
    // The name and password are added to the account that is signed in, so this request must wait
    // for the device's sign-in. Without a chosen name, the account's id becomes the name.
    AccountClient::Instance().Send(
        AddUsernamePassword{Username.empty() ? login->PlayFabId : Username, Email, Password},
        [this, result = *login](const EmptyResult&) {
          if (RememberMe()) LinkRememberMeId();
          // Stored as EmailAndPassword although the device signed in, so the next start uses the
          // new credentials.
          FinishLogin(Authtypes::EmailAndPassword, result);
        },
        [this](const AccountError& error) { OnPlayFabError.Raise(error); });
  });
}

// ---- Signing in with a provider

/// Calls `use` with a request to sign in with this provider.
template <class Use>
void PlayFabAuthService::CallWithLoginRequest(Authtypes provider, const Use& use) const {
  const GameCenterInfo& center = CurrentGameCenterInfo;
  // Each provider has its own request type, so the function passed in must be generic. It runs
  // before this function returns, and isn't called for other sign-in methods.
  switch (provider) {
    case Authtypes::Facebook:
      return use(LoginWithFacebook{AuthTicket, false, {}});
    case Authtypes::Google:
      return use(LoginWithGoogleAccount{AuthTicket, false, {}});
    case Authtypes::Apple:
      // Game Center has no ticket: the server checks the player's signed data instead.
      return use(LoginWithGameCenter{center.playerID,
                                     center.publicKeyUrl,
                                     center.salt,
                                     center.signature,
                                     std::to_string(center.timestamp),
                                     false,
                                     {}});
    case Authtypes::SignInWithApple:
      return use(LoginWithApple{AuthTicket, false, {}});
    default:
      return;  // not a provider
  }
}

void PlayFabAuthService::SetRenewalLogin(Authtypes provider) {
  CallWithLoginRequest(provider, [](const auto& login) { AccountClient::Instance().SetRenewalLogin(login); });
}

static bool IsSignedInToFacebook() {
  const SocialSignIn& facebook = SocialSignIn::Of(SocialProvider::Facebook);
  return facebook.IsInitialized() && facebook.IsSignedIn();
}

static void LogFacebookNotSignedIn() {
  const SocialSignIn& facebook = SocialSignIn::Of(SocialProvider::Facebook);
  Log(Format("Failed to AuthenticateFacebook: i={0}, l={1}", facebook.IsInitialized(),
             facebook.IsSignedIn()));
}

void PlayFabAuthService::AuthenticateFacebook() {
  Track("AuthenticateFacebook");
  if (!IsSignedInToFacebook() || AuthTicket.empty()) {
    LogFacebookNotSignedIn();
    return OnDisplayAuthentication.Raise(Authtypes::Silent);
  }
  LogIn(
      LoginWithFacebook{AuthTicket, false, {}},
      [this](const LoginResult& result) { FinishLogin(Authtypes::Facebook, result); },
      [this](const AccountError& error) { OnFacebookLoginFailed(error); });
}

void PlayFabAuthService::OnFacebookLoginFailed(const AccountError& error) {
  if (CheckBanned(error)) return;
  Track("AuthenticateFacebookFailed", {{"ReuseFacebookAccessToken", ReuseFacebookAccessToken},
                                       {"errorCode", error.Error},
                                       {"errorMessage", error.ErrorMessage},
                                       {"errorDetails", error.GenerateErrorReport()}});
  const bool isFacebookError =
      error.Error != AccountErrorCode::AccountNotFound && !IsVersionConflict(error.Error);
  // A missing account, a version conflict and an outage aren't problems of the Facebook token, so
  // they take the general path without a popup.
  if (!isFacebookError || IsOutage(error.Error)) return OnLoginError(error);
  // Only a rejected token makes a new attempt useful. After other errors, the popup's callback
  // does nothing.
  const bool retry = error.ErrorMessage == kInvalidFacebookTokenMessage;
  OnOpenPopupEvent.Raise(error.ErrorMessage, std::string(NameOf(error.Error)), [this, retry] {
    if (retry) RetryAuthFacebook();
  });
  OnPlayFabError.Raise(error);
}

void PlayFabAuthService::RetryAuthFacebook() {
  if (!ReuseFacebookAccessToken) return OnDisplayAuthentication.Raise(Authtypes::Silent);
  // Both copies must go, the one in memory and the one on the device. Otherwise the next attempt
  // could send the rejected token again.
  AuthTicket.clear();
  SetFacebookToken({});
  OnDisplayAuthentication.Raise(Authtypes::Facebook);
}

/// Signs in with a provider. If the server rejects the provider's token, signs in with the device instead.
void PlayFabAuthService::LogInWithProvider(Authtypes provider, std::string_view operation,
                                           std::string_view account, std::string_view invalidTokenMessage) {
  Track(operation);
  const std::string log = "login with " + std::string(account) + " account ";
  // The request is sent within this call, so capturing by reference is enough here. The two
  // handlers run later and therefore copy what they need. The message for an invalid token is just
  // a view, so its text must outlive the request; LogInWithType passes literals.
  CallWithLoginRequest(provider, [&](const auto& login) {
    LogIn(
        login,
        [this, provider, log](const LoginResult& result) {
          Log(log + "success: " + result.PlayFabId);
          FinishLogin(provider, result);
        },
        [this, log, invalidTokenMessage](const AccountError& error) {
          if (CheckBanned(error)) return;
          Log(log + "failed: " + error.GenerateErrorReport());
          if (error.ErrorMessage == invalidTokenMessage)
            return OnDisplayAuthentication.Raise(Authtypes::Silent);
          OnLoginError(error);
        });
  });
}

bool PlayFabAuthService::CheckBanned(const AccountError& error) {
  // A ban without details returns false, and the caller then treats it as an ordinary error.
  if (error.Error != AccountErrorCode::AccountBanned || error.ErrorDetails.IsEmpty()) return false;
  Track("CheckBanned", {{"ERROR", error.Error}});
  Log(error.GenerateErrorReport());
  // Each entry maps a reason to a list of end times, and only the first entry is reported. The
  // reason "Spam" with the time "Indefinite" raises exactly these two texts; with an empty list,
  // the second text is empty.
  const auto& [reason, until] = *error.ErrorDetails.begin();
  OnLoginFailed.Raise(reason, until.empty() ? std::string() : until.front());
  return true;
}

}  // namespace Viza
