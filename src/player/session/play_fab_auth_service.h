#pragma once
#include <functional>
#include <string>

#include "core/kits/class_tracking.h"
#include "engine/event.h"
#include "engine/world.h"
#include "online/accounts/account_calls.h"
#include "online/accounts/account_error.h"
#include "online/kits/social_sign_in.h"
#include "player/player_data_ready.h"
#include "player/session/game_center_info.h"

namespace Viza {

/// The ways to sign in. The one that opens the account is kept by its number, for the next start. `Apple` is
/// Game Center, which is tracked by that name; `SignInWithApple` is an account at Apple itself.
DEFINE_ENUM(Authtypes, None, Silent, UsernameAndPassword, EmailAndPassword, PlayFabAccount,
            RegisterPlayFabAccount, Steam, Facebook, Google, Apple, SignInWithApple)
/// Of accounts that the player has elsewhere.
inline constexpr Authtypes kProviders[] = {Authtypes::Facebook, Authtypes::Google, Authtypes::Apple,
                                           Authtypes::SignInWithApple};

/// Signs in to the account service, and links the ways into an account. What follows from it is up to its
/// owner, the AuthManager. Only CreateAccount makes an account: any other sign-in enters one that is there.
class PlayFabAuthService : public Referable {
 public:
  /// The signed-in player's id; empty until the first sign-in.
  static inline PerWorld<std::string>& PlayFabId = signedInPlayFabId;

  // ---- What the owner hears
  Event<Authtypes> OnDisplayAuthentication;  // it shall sign in so
  Event<const std::string&, const std::string&, std::function<void()>> OnOpenPopupEvent;  // title, text, then
  Event<const LoginResult&> OnLoginSuccess;
  Event<const std::string&, const std::string&> OnLoginFailed;  // banned: why, and until when
  Event<> OnAccountNotFound;                                    // this way opens no account
  Event<const AccountError&> OnPlayFabError;                    // any other failure
  Event<const std::string&> OnUnknownError;                     // this device cannot be told from others
  Callback<> OnSilentLoginFailed;
  Event<> OnLinkSuccess;
  Event<Authtypes, const std::string&> OnLinkFailed;

  // ---- What the owner gives
  std::string Email, Username, Password;
  std::string AuthTicket;  // from the provider, for the next sign-in or link with it
  GameCenterInfo CurrentGameCenterInfo;
  bool ReuseFacebookAccessToken = false;
  bool ForceLink = false;
  /// Whether the account that this way opens is the one that is wanted; absent: it is.
  std::function<bool(Authtypes, const std::string& playFabId)> mayEnter;

  // ---- What is kept on the device
  /// What opened the player's account last. None before he has one at these services, and once he has left
  /// it.
  static Authtypes AuthType();
  /// The same from a time when it was kept for all services together.
  static Authtypes OldAuthType();
  static void SetAuthType(Authtypes type);
  static void ClearAuthType();
  static bool HasLeftAccount();
  /// Since then, the player was at services of another name. They may have been the same.
  static bool WasElsewhere();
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
  /// In the way that is kept, or in another one, which is kept once it has opened an account.
  void Authenticate(const std::string& username = {}, const std::string& password = {});
  void Authenticate(Authtypes type, const std::string& username = {}, const std::string& password = {});
  /// The device gets a new account, unless it opens one.
  void CreateAccount();
  /// With the device. A callback gets the result, or null, in place of the events.
  void SilentlyAuthenticate(std::function<void(const LoginResult*)> callback = {});
  void AuthenticateFacebook();

  // ---- Linking. The provider becomes the way back into the account, in place of the device.
  struct LinkAnswers {
    std::function<void()> onNewTokenRequired, onAccountAlreadyLinked;
  };
  void Link(Authtypes provider, const LinkAnswers& answers);
  void InvokeLinkFailed(Authtypes type, const std::string& reason) { OnLinkFailed.Raise(type, reason); }
  void InvokeLinkFailed(const std::string& reason) { InvokeLinkFailed(AuthType(), reason); }

  /// One at a time: a further one is dropped meanwhile.
  bool Unlinking() const { return unlinking; }
  void Unlink(Authtypes provider);
  void UnlinkAndroidDeviceID(const std::string& deviceId);
  void UnlinkIOSDeviceID(const std::string& deviceId);
  void UnlinkCustomID(const std::string& customId);
  void UnlinkDeviceID();  // this one
  /// Signs in with the device first, so that it is the account which the device opens.
  void UnlinkSilentAuth();
  /// The picture of the way in.
  static void UpdateAvatarUrl();

 private:
  static constexpr ClassTracking Track{"PlayFabAuthService"};
  template <class Use>
  void WithLoginOf(Authtypes provider, const Use& use) const;
  void LogInWithDevice(bool createAccount, std::function<void(const LoginResult*)> callback);
  void Enter(Authtypes type, const LoginResult& login);
  void OnLoginError(const AccountError& error);

  using OnLogin = std::function<void(const LoginResult&)>;
  using OnError = std::function<void(const AccountError&)>;
  void Dispatch(Authtypes type, const std::string& username, const std::string& password);
  template <class Call>
  void LogIn(Call call, OnLogin onSuccess, OnError onError);
  void LogInWithProvider(Authtypes provider, std::string_view operation, std::string_view account,
                         std::string_view invalidToken);
  void AuthenticateEmailPassword();
  void AuthenticatePlayFabAccount(const std::string& username, const std::string& password);
  void AddAccountAndPassword();
  void KeepRememberedLogin();
  void RetryAuthFacebook();
  void OnFacebookFailed(const AccountError& error);
  bool CheckBanned(const AccountError& error);

  template <class Call>
  void LinkWith(const Call& call, Authtypes provider, const LinkAnswers& answers);
  void ReturnBy(Authtypes provider);
  void OnLinked(Authtypes provider);
  void OnLinkError(Authtypes provider, const LinkAnswers& answers, const AccountError& error);
  void CheckLink(Authtypes provider, const std::string& reason);
  template <class Call>
  void UnlinkWith(const Call& call, const std::string& what, const std::string& id = {});

  bool unlinking = false;
};

/// The provider's account that opens this one; empty when there is none.
const std::string& LinkedId(const UserAccountInfo& info, Authtypes provider);
/// Whether it is the one that the player has there.
bool IsOwnLink(const UserAccountInfo& info, Authtypes provider);
SocialSignIn& KitOf(Authtypes provider);

/// Enough of an id to tell two apart, and too little to use it.
std::string Masked(const std::string& id);

}  // namespace Viza
