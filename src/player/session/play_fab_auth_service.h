#pragma once
#include <functional>
#include <string>

#include "core/platform/class_tracking.h"
#include "engine/event.h"
#include "engine/world.h"
#include "online/accounts/account_calls.h"
#include "online/accounts/account_error.h"
#include "online/platform/social_sign_in.h"
#include "player/player_data_ready.h"
#include "player/session/game_center_info.h"

namespace Viza {

/// The sign-in methods. The last one used is stored as a number, so don't reorder them. `Apple` means Game
/// Center, and `SignInWithApple` an account at Apple itself.
DEFINE_ENUM(Authtypes, None, Silent, UsernameAndPassword, EmailAndPassword, PlayFabAccount,
            RegisterPlayFabAccount, Steam, Facebook, Google, Apple, SignInWithApple)
inline constexpr Authtypes kProviders[] = {Authtypes::Facebook, Authtypes::Google, Authtypes::Apple,
                                           Authtypes::SignInWithApple};

/// Signs in to the account service, and links the player's account to accounts at other providers. Its owner,
/// AuthManager, handles the results. Only CreateAccount can create an account.
class PlayFabAuthService : public Referable {
 public:
  /// The signed-in player's id; empty until the first sign-in.
  static inline PerWorld<std::string>& PlayFabId = signedInPlayFabId;

  // ---- Events for the owner
  Event<Authtypes> OnDisplayAuthentication;  // argument: how the owner should sign in
  /// Arguments: the title, the text, and a callback for when the popup is closed.
  Event<const std::string&, const std::string&, std::function<void()>> OnOpenPopupEvent;
  Event<const LoginResult&> OnLoginSuccess;
  // Raised if the account is banned. Arguments: the reason, and when the ban ends.
  Event<const std::string&, const std::string&> OnLoginFailed;
  Event<> OnAccountNotFound;                  // no account exists for this sign-in method
  Event<const AccountError&> OnPlayFabError;  // another failure to sign in
  Event<const std::string&> OnUnknownError;   // the device has no id
  Callback<> OnSilentLoginFailed;
  Event<> OnLinkSuccess;
  Event<Authtypes, const std::string&> OnLinkFailed;

  // ---- For the owner to set. AuthManager never sets Email, Username, Password or ForceLink.
  std::string Email, Username, Password;
  std::string AuthTicket;  // the provider's token for the next sign-in or link
  GameCenterInfo CurrentGameCenterInfo;
  bool ReuseFacebookAccessToken = false;
  bool ForceLink = false;
  /// Whether sign-ins only find out which accounts exist. They then raise OnAccountFound instead of
  /// OnLoginSuccess. If no function is set, each sign-in opens its account.
  std::function<bool()> isSearchingForAccount;
  Event<Authtypes, const std::string&> OnAccountFound;  // arguments: the sign-in method, the account's id

  // ---- Settings stored on the device
  /// The stored sign-in method for the current server. None if no method is stored, or if the player has left
  /// their account.
  static Authtypes AuthType();
  /// The stored sign-in method for the server inside the game. Older versions used this setting for all
  /// servers.
  static Authtypes LegacyAuthType();
  static void SetAuthType(Authtypes type);
  static void ClearAuthType();
  static bool HasSignedOut();
  /// Whether the player last signed in at another server address. Both addresses may belong to the same
  /// server.
  static bool HasServerAddressChanged();
  static bool RememberMe();
  static void SetRememberMe(bool remember);
  static std::string RememberMeId();
  static void RenewRememberMeId();
  static void ClearRememberMe();
  static std::string FacebookAccessToken();
  static int FacebookAccessTokenExpired();  // Unix seconds
  static void SetFacebookToken(const SocialToken& token);
  static bool IsValidFacebookToken();

  // ---- Signing in
  /// Signs in with `type`, or with AuthType() if no type is given. After a success, stores the sign-in
  /// method for the next start.
  void Authenticate(const std::string& username = {}, const std::string& password = {});
  void Authenticate(Authtypes type, const std::string& username = {}, const std::string& password = {});
  /// Signs in with the device. Creates an account if none is linked to the device.
  void CreateAccount();
  /// Signs in with the device. If there is a callback, it receives the result, or null after a failure, and
  /// OnLoginSuccess isn't raised. If the account is banned, raises OnLoginFailed and doesn't call the
  /// callback.
  void SilentlyAuthenticate(std::function<void(const LoginResult*)> callback = {});
  void AuthenticateFacebook();

  // ---- Linking and unlinking, and the player's avatar. Linking the account to a provider unlinks the
  // device.
  struct LinkErrorHandlers {
    std::function<void()> onNewTokenRequired, onAccountAlreadyLinked;
  };
  void Link(Authtypes provider, const LinkErrorHandlers& errorHandlers);
  void InvokeLinkFailed(Authtypes type, const std::string& reason) { OnLinkFailed.Raise(type, reason); }
  void InvokeLinkFailed(const std::string& reason) { InvokeLinkFailed(AuthType(), reason); }

  /// Whether a link is being removed. Until that is done, further removals are ignored.
  bool Unlinking() const { return unlinking; }
  void Unlink(Authtypes provider);
  void UnlinkAndroidDeviceID(const std::string& deviceId);
  void UnlinkIOSDeviceID(const std::string& deviceId);
  void UnlinkCustomID(const std::string& customId);
  void UnlinkDeviceID();
  /// Signs in with the device, and then unlinks the device.
  void UnlinkSilentAuth();
  /// Sets the player's avatar to the picture that belongs to AuthType().
  static void UpdateAvatarUrl();

 private:
  static constexpr ClassTracking Track{"PlayFabAuthService"};
  template <class Use>
  void CallWithLoginRequest(Authtypes provider, const Use& use) const;
  void LogInWithDevice(bool mayCreateAccount, std::function<void(const LoginResult*)> callback);
  void FinishLogin(Authtypes type, const LoginResult& login);
  void OnLoginError(const AccountError& error);

  using OnLogin = std::function<void(const LoginResult&)>;
  using OnError = std::function<void(const AccountError&)>;
  void LogInWithType(Authtypes type, const std::string& username, const std::string& password);
  template <class Call>
  void LogIn(Call call, OnLogin onSuccess, OnError onError);
  void LogInWithProvider(Authtypes provider, std::string_view operation, std::string_view account,
                         std::string_view invalidTokenMessage);
  void AuthenticateEmailPassword();
  void AuthenticatePlayFabAccount(const std::string& username, const std::string& password);
  void AddAccountAndPassword();
  void LinkRememberMeId();
  /// Starts another sign-in: with Facebook and a new token if the refused token was a stored one, otherwise
  /// with the device.
  void RetryAuthFacebook();
  void OnFacebookLoginFailed(const AccountError& error);
  /// Returns whether the account is banned. If it is, raises OnLoginFailed.
  bool CheckBanned(const AccountError& error);

  template <class Call>
  void LinkWith(const Call& call, Authtypes provider, const LinkErrorHandlers& errorHandlers);
  void SetRenewalLogin(Authtypes provider);
  void OnLinked(Authtypes provider);
  void OnLinkError(Authtypes provider, const LinkErrorHandlers& errorHandlers, const AccountError& error);
  void VerifyFailedLink(Authtypes provider, const std::string& reason);
  template <class Call>
  void UnlinkWith(const Call& call, const std::string& what, const std::string& id = {});

  bool unlinking = false;
};

/// The id of the provider's account that is linked, or an empty text.
const std::string& LinkedId(const UserAccountInfo& info, Authtypes provider);
/// Whether the linked account is the one with which the player has signed in to the provider.
bool IsOwnLink(const UserAccountInfo& info, Authtypes provider);
SocialSignIn& GetSocialSignIn(Authtypes provider);

/// Shortens an id for the log, so that it can't be used to sign in.
std::string MaskId(const std::string& id);

}  // namespace Viza
