#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/kits/class_tracking.h"
#include "core/objects/persistent_singleton.h"
#include "player/session/account_search.h"
#include "player/session/play_fab_auth_service.h"

namespace Viza {

/// Keeps the signed-in player's account: signs in at the start, reads what the game needs to begin, and reads
/// the account anew when something has changed there.
///
/// Its chapters: own_account.cpp tells of the ways into the account, provider_flows.cpp signs in with those
/// that the player has elsewhere.
class AuthManager : public PersistentSingleton<AuthManager> {
 public:
  static AuthManager& instance() { return *PersistentSingleton::instance(); }

  /// What a sign-in and every refresh ask for.
  static constexpr InfoRequestParameters InfoRequestParams{true, true, true, true};

  /// Signs in the way that worked last. The session goes on from there: OnlineManager::DoAfterLoggedIn. Who
  /// has had no account at these services gets one.
  void InitAuth();
  void SignInWith(Authtypes way);
  /// The player wants another account than the one he had.
  void BeginAnew();
  /// The services could not be reached.
  void SetOnSilentLoginFailed(const Referable* owner, std::function<void()> action);
  /// The player's account does not answer: he is asked what to do. There may be a provider that he has used
  /// here.
  Callback<std::optional<Authtypes>> OnAccountMissing;
  /// Whether the account was made by the last sign-in.
  bool IsNewUser = false;
  void SetTutorialComplete();
  bool hasPictures = true;      // false for a player without a screen: it fetches none
  bool IsUnknownError = false;  // this device cannot be told from others
  std::string UnknownReason;

  /// A session that ends forgets what was read after the sign-in.
  void ForgetSession();
  void SetPlayerDataReady(bool ready);

  /// The first way into the account: its id, and the name of its service.
  std::string serviceId() const;
  std::string serviceDisplayName() const;
  /// Both as the player knows them, with a line break between; for a device the id alone.
  std::string ServiceIdWithPlatform() const;
  bool IsLinked(Authtypes provider) const;
  bool isLinkedServices() const;
  bool isLinkedDeviceID() const;  // or by an id of the player's own making

  /// Any part of the player's data may have changed.
  Event<>& OnPlayerDataChanged = playerDataChanged;
  void InvokePlayerDataChanged();

  // When the account is shut, the session begins anew: the title tells why.
  void RefreshPlayerData(OnHeard onEnd = {});
  /// The account is read until that succeeds.
  void RefreshPlayerDataWithTitleData(std::function<void()> onRefresh = {});

  // ---- Accounts that the player has elsewhere. Linking adds one as a way into this account; if it opens
  // another account, the player chooses. Game Center is `Apple`.
  void LoginFacebook(bool isLinking);
  void LoginGoogle(bool isLinking) { LoginWith(Authtypes::Google, isLinking); }
  void LoginApple(bool isLinking) { LoginWith(Authtypes::Apple, isLinking); }
  void LoginSignInWithApple(bool isLinking) { LoginWith(Authtypes::SignInWithApple, isLinking); }
  void LogoutFacebook() { LogoutFrom(Authtypes::Facebook); }
  void LogoutGoogle() { LogoutFrom(Authtypes::Google); }
  void LogoutApple() { LogoutFrom(Authtypes::Apple); }
  void LogoutSignInWithApple() { LogoutFrom(Authtypes::SignInWithApple); }
  /// A way into the account is being changed, and whoever wants to change another one waits.
  bool PendingLoggingIn() const { return pendingLoggingIn; }
  /// Covers the screen until that change is made: the player has asked for it, and another account would end
  /// whatever he began meanwhile.
  void KeepPlayerWaiting();
  /// One after another; then the callback, unless the session has ended.
  void UnlinkAll(std::function<void()> onFinal);
  /// Signs nobody in afterwards: that is up to the caller.
  void LogoutAll();
  Event<Authtypes, const std::string&> OnLinkFailed;
  Event<> OnAccountAlreadyLinked;
  /// A provider's user or link may be another now.
  Event<> OnFacebookStatusChanged, OnGoogleStatusChanged, OnAppleStatusChanged,
      OnSignInWithAppleStatusChanged;

  PlayFabAuthService authService;

  void Init() override;

 private:
  static constexpr ClassTracking Track{"AuthManager"};
  bool MayEnter(Authtypes way, const std::string& playFabId);
  void TryNextWay();
  bool BeginChange(bool mustWait);
  void EndChange();
  void OnLoginSuccess(const LoginResult& login);
  Routine WaitForTitleData(LoginResult login);
  void OnTitleDataLoaded(const LoginResult& login);
  void RefuseLogin(const std::string& why);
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
  void ProveWith(Authtypes provider, bool linking);
  void OnSignedInWith(Authtypes provider, bool linking, AccountErrorCode error);
  void LogoutFrom(Authtypes provider);
  void SignOutOfProviders();
  bool MayRenewToken(Authtypes provider, AccountErrorCode refusal);
  void AskWhichAccount(Authtypes provider, std::function<void()> enterOther);
  Event<>* StatusChangedOf(Authtypes provider);  // null for other ways in

  UserAccountInfo userAccountInfo;
  std::string cachedPlayFabId;  // of the last sign-in, to notice another account
  bool isTitleDataReady = false;
  bool isLinking = false;  // the running sign-in with Facebook
  bool pendingLoggingIn = false, m_hasRenewedToken = false;
  std::function<void()> m_stopWaiting;  // while the screen is covered
  AccountSearch m_search;
  RoutineHandle m_titleDataRoutine, m_unlinkRoutine;
};

}  // namespace Viza
