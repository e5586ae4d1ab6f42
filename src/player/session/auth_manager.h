#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/objects/persistent_singleton.h"
#include "core/platform/class_tracking.h"
#include "player/session/account_search.h"
#include "player/session/play_fab_auth_service.h"

namespace Viza {

/// Signs in to the player's account, reads its data, and links it to external accounts.
class AuthManager : public PersistentSingleton<AuthManager> {
 public:
  static AuthManager& instance() { return *PersistentSingleton::instance(); }

  /// The data that is requested at each sign-in and refresh.
  static constexpr InfoRequestParameters InfoRequestParams{true, true, true, true};

  /// Signs in to the player's account, and then continues with OnlineManager::DoAfterLoggedIn. Creates an
  /// account for a new player.
  void InitAuth();
  void SignInWith(Authtypes signInMethod);
  /// Forgets how the player signed in, and signs in with the device instead. Creates an account if the device
  /// isn't linked to one.
  void SignInOrCreateAccount();
  void SetOnSilentLoginFailed(const Referable* owner, std::function<void()> action);
  /// Called if the player's account isn't found, to ask the player what to do. The argument is another
  /// provider that they have used on this device, if there is one.
  Callback<std::optional<Authtypes>> onAccountMissing;
  /// Whether the last sign-in created the account. False again after the tutorial.
  bool IsNewUser = false;
  void SetTutorialComplete();
  bool preloadsPictures = true;  // false for bots, which don't need to download any
  bool IsUnknownError = false;   // the device has no id with which it could sign in
  std::string UnknownReason;

  /// Stops the sign-in and the reading of the account, and marks the player's data as not loaded.
  void ResetSession();
  void SetPlayerDataReady(bool ready);

  /// The id of an external account that is linked to the player's account. If there is none, the id of a
  /// device, or a custom id. The display name is the player's name at the provider, or the provider's name.
  /// It is "Unknown" without an external account.
  std::string serviceId() const;
  std::string serviceDisplayName() const;
  /// The name and the id, on two lines, as displayed to the player. Only the id if isLinkedDeviceID().
  std::string ServiceIdWithPlatform() const;
  bool IsLinked(Authtypes provider) const;
  bool isLinkedServices() const;
  bool isLinkedDeviceID() const;  // also true for a custom id

  /// Raised when any part of the player's data may have changed.
  Event<>& OnPlayerDataChanged = playerDataChanged;
  void InvokePlayerDataChanged();

  // Reads the account again. If the server refuses the request, restarts the session.
  void RefreshPlayerData(RequestCallback onEnd = {});
  /// Reloads the title data and then the account. Reloads the clan at the same time.
  void RefreshPlayerDataWithTitleData(std::function<void()> onRefresh = {});

  // ---- External accounts. Linking allows the player to open this account with an external one. If the
  // external account already opens another account, the player chooses between the two. Game Center is
  // `Apple`.
  void LoginFacebook(bool isLinking);
  void LoginGoogle(bool isLinking) { LoginWith(Authtypes::Google, isLinking); }
  void LoginApple(bool isLinking) { LoginWith(Authtypes::Apple, isLinking); }
  void LoginSignInWithApple(bool isLinking) { LoginWith(Authtypes::SignInWithApple, isLinking); }
  // These sign in with the device instead. They create an account if the device isn't linked to one.
  void LogoutFacebook() { LogoutFrom(Authtypes::Facebook); }
  void LogoutGoogle() { LogoutFrom(Authtypes::Google); }
  void LogoutApple() { LogoutFrom(Authtypes::Apple); }
  void LogoutSignInWithApple() { LogoutFrom(Authtypes::SignInWithApple); }
  /// Whether the player is being signed in with a provider, linked to it, or signed out of it.
  bool PendingLoggingIn() const { return m_isChangingSignIn; }
  /// Shows a spinner over the screen while the player is being signed in, linked or signed out. So they can't
  /// start a battle, which would be interrupted if the sign-in opens another account.
  void ShowSpinnerWhileSigningIn();
  /// Removes all links of the account, one after another, and then calls `onFinal`. Stops early if the
  /// session ends.
  void UnlinkAll(std::function<void()> onFinal);
  /// Forgets how the player signs in, and signs them out of the server and the providers. Doesn't sign in
  /// again.
  void LogoutAll();
  Event<Authtypes, const std::string&> OnLinkFailed;
  Event<> OnAccountAlreadyLinked;
  /// Raised when the player's sign-in with a provider, or its link to the account, may have changed.
  Event<> OnFacebookStatusChanged, OnGoogleStatusChanged, OnAppleStatusChanged,
      OnSignInWithAppleStatusChanged;

  PlayFabAuthService authService;

  void Init() override;

 private:
  static constexpr ClassTracking Track{"AuthManager"};
  void TryNextSignInMethod();
  bool TryBeginSignInChange(bool failIfBusy);
  void EndSignInChange();
  void OnLoginSuccess(const LoginResult& login);
  Routine LoadClanAndTitleData(LoginResult login);
  void OnTitleDataLoaded(const LoginResult& login);
  void ShowLoginErrorAndReset(const std::string& reason);
  void RestartWithoutAccount();
  static void RestartIfBannedInLobby();
  void OnPlayFabLinkSuccess();
  void OpenPopup(const std::string& title, const std::string& text, std::function<void()> onClose);
  void UpdateAccountInfo(UserAccountInfo info);
  Routine Unlink(std::vector<Authtypes> providers, std::function<void()> onFinal);
  void CachePlayerPref() const;

  void OnFacebookInitialized();
  void RequestLoginFacebook();
  void OnFacebookLoggedIn(AccountErrorCode error);
  void PlayFabLinkOrLoginWithFacebook();
  void StoreFacebookToken();
  void ClearFacebookToken();

  void LoginWith(Authtypes provider, bool linking);
  void SignInToProvider(Authtypes provider, bool linking);
  void OnProviderSignInFinished(Authtypes provider, bool linking, AccountErrorCode error);
  void LogoutFrom(Authtypes provider);
  void SignOutOfProviders();
  void RenewTokenOnce(Authtypes provider, AccountErrorCode refusal, const std::function<void()>& renewToken);
  void AskWhichAccount(Authtypes provider, std::function<void()> switchAccount);
  Event<>* GetStatusChangedEvent(Authtypes provider);  // null unless it is one of kProviders

  UserAccountInfo userAccountInfo;
  std::string cachedPlayFabId;  // account id of the last sign-in, to notice when another account is opened
  bool isTitleDataReady = false;
  bool isLinking = false;  // whether the running sign-in with Facebook is for a link
  bool m_isChangingSignIn = false, m_hasRenewedToken = false;
  std::function<void()> m_hideSpinner;  // hides the spinner of ShowSpinnerWhileSigningIn
  AccountSearch m_accountSearch;
  RoutineHandle m_afterLoginRoutine, m_unlinkRoutine;
};

}  // namespace Viza
