#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "player/session/play_fab_auth_service.h"

namespace Viza {

/// Searches for the player's account when it isn't known how they sign in, for example because the server's
/// address has changed or the preferences were lost. The device and each provider may open different
/// accounts, and the player wants the one that they played last. AuthManager tries each sign-in method that
/// the search returns, and reports the results to the search.
class AccountSearch {
 public:
  /// Starts the search. Returns false if it isn't necessary or possible.
  bool TryStart();
  /// Starts a search after the known sign-in method has failed. For example, the server may have been reset
  /// to an older state. Returns false if there is no other method, or if a search was made already.
  bool TryStartAfterFailedSignIn();
  /// While true, sign-ins only collect the accounts. None of them starts a session.
  bool IsRunning() const { return m_isRunning; }
  /// Returns the next method to try. When all have been tried, ends the search and returns the method for the
  /// most recently played of the found accounts, or nullopt if none was found. If `hasSignInMethodFailed` is
  /// set or an account is banned, the player's account may be one that wasn't found. Then only the account
  /// last played on this device is accepted.
  std::optional<Authtypes> TakeNextMethod();

  void AddFoundAccount(Authtypes signInMethod, const std::string& playFabId) {
    m_foundAccounts.push_back({signInMethod, playFabId});
  }
  std::function<void()> reportBan;     // set if an account is banned; reports the ban
  bool hasSignInMethodFailed = false;  // a sign-in method has failed, so another one is tried

  /// The providers for which the data folder contains a key of the player (provider_keys.h).
  static std::vector<Authtypes> GetUsedProviders();
  /// Remembers the account for later searches.
  static void RememberOpenedAccount(const std::string& playFabId);

 private:
  struct FoundAccount {
    Authtypes signInMethod{};
    std::string playFabId;
  };
  std::optional<Authtypes> FinishWithLastPlayed();

  bool m_isRunning = false, m_hasStarted = false;
  std::vector<Authtypes> m_untriedMethods;
  std::vector<FoundAccount> m_foundAccounts;
};

}  // namespace Viza
